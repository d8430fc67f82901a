#include "platform/gpu/gl/GlProgram.h"

#include <fmt/core.h>

#include <cstddef>
#include <cstring>
#include <string_view>
#include <vector>

#include "platform/gpu/gl/GlContext.h"

namespace quellan::platform {
namespace {

using Message = std::array<char, 2048>;

/// One compiled stage, for as long as it takes to link it.
class Stage {
public:
    Stage(ShaderKind kind, const GlslSource& source)
        : mName(glCreateShader(kind == ShaderKind::VERTEX ? GL_VERTEX_SHADER : GL_FRAGMENT_SHADER)) {
        const char* text = source.text.c_str();
        glShaderSource(mName, 1, &text, nullptr);
        glCompileShader(mName);
        GLint compiled = GL_FALSE;
        glGetShaderiv(mName, GL_COMPILE_STATUS, &compiled);
        if (compiled == GL_FALSE) {
            Message message{};
            glGetShaderInfoLog(mName, message.size(), nullptr, message.data());
            glDeleteShader(mName);
            throw GpuError(
                fmt::format("{} shader: {}", kind == ShaderKind::VERTEX ? "vertex" : "fragment", message.data()));
        }
    }
    Stage(const Stage&) = delete;
    Stage& operator=(const Stage&) = delete;
    ~Stage() { glDeleteShader(mName); }

    GLuint name() const { return mName; }

private:
    GLuint mName;
};

/// The stages have registers of their own, while GL would make one uniform of two with the same name.
void checkNamesDiffer(const GlslSource& vertex, const GlslSource& fragment) {
    for (const RegisterUniform& first : vertex.constants) {
        for (const RegisterUniform& second : fragment.constants) {
            if (first.name == second.name) {
                throw GpuError(fmt::format("Both shaders have a constant \"{}\"", first.name));
            }
        }
    }
}

} // namespace

GlProgram::GlProgram(GlContext& context, std::string_view vertexSource, std::string_view fragmentSource)
    : GpuProgram(context), mContext(context) {
    const GlslSource vertex = translateToGlsl(ShaderKind::VERTEX, vertexSource);
    const GlslSource fragment = translateToGlsl(ShaderKind::FRAGMENT, fragmentSource);
    checkNamesDiffer(vertex, fragment);
    mContext.makeCurrent();
    link(vertex, fragment);
    mContext.useProgram(*this);
    findStreams();
    findUniforms(vertex);
    findUniforms(fragment);
}

GlProgram::~GlProgram() {
    if (!isLost()) {
        mContext.makeCurrent();
        glDeleteProgram(mName);
    }
}

void GlProgram::check(ShaderKind kind, std::string_view source) {
    const Stage stage(kind, translateToGlsl(kind, source));
}

void GlProgram::link(const GlslSource& vertex, const GlslSource& fragment) {
    const Stage vertexStage(ShaderKind::VERTEX, vertex);
    const Stage fragmentStage(ShaderKind::FRAGMENT, fragment);
    mName = glCreateProgram();
    glAttachShader(mName, vertexStage.name());
    glAttachShader(mName, fragmentStage.name());
    glLinkProgram(mName);
    GLint linked = GL_FALSE;
    glGetProgramiv(mName, GL_LINK_STATUS, &linked);
    if (linked == GL_FALSE) {
        Message message{};
        glGetProgramInfoLog(mName, message.size(), nullptr, message.data());
        glDeleteProgram(mName);
        throw GpuError(message.data());
    }
}

void GlProgram::findStreams() {
    GLint attributes = 0;
    glGetProgramiv(mName, GL_ACTIVE_ATTRIBUTES, &attributes);
    for (GLint index = 0; index < attributes; ++index) {
        Message name{};
        GLint size = 0;
        GLenum type = 0;
        glGetActiveAttrib(mName, index, name.size(), nullptr, &size, &type, name.data());
        const GLint stream = glGetAttribLocation(mName, name.data());
        if (stream >= 0 && stream < VERTEX_STREAMS) {
            mStreamMask |= 1U << stream;
        }
    }
}

void GlProgram::findUniforms(const GlslSource& source) {
    for (const RegisterUniform& uniform : source.constants) {
        const GLint location = glGetUniformLocation(mName, uniform.name.c_str());
        if (location >= 0) {
            // Uniforms start as zeros, and so does the record of what was sent.
            mConstants.push_back({uniform, location, std::vector<float>(uniform.registers * 4)});
        }
    }
    for (const SamplerUniform& uniform : source.samplers) {
        const GLint location = glGetUniformLocation(mName, uniform.name.c_str());
        if (location >= 0) {
            glUniform1i(location, uniform.slot);
            mSamplers[uniform.slot] = mContext.samplerFor(uniform.state);
        }
    }
}

void GlProgram::updateConstants() {
    for (Constant& constant : mConstants) {
        const float* wanted = &mContext.constants(constant.uniform.kind)[constant.uniform.firstRegister * 4];
        const std::size_t bytes = constant.sent.size() * sizeof(float);
        if (std::memcmp(constant.sent.data(), wanted, bytes) != 0) {
            std::memcpy(constant.sent.data(), wanted, bytes);
            send(constant);
        }
    }
}

void GlProgram::send(const Constant& constant) {
    const float* values = constant.sent.data();
    switch (constant.uniform.type) {
        case RegisterUniform::Type::FLOAT:
            return glUniform1fv(constant.location, 1, values);
        case RegisterUniform::Type::VEC2:
            return glUniform2fv(constant.location, 1, values);
        case RegisterUniform::Type::VEC3:
            return glUniform3fv(constant.location, 1, values);
        case RegisterUniform::Type::VEC4:
            return glUniform4fv(constant.location, constant.uniform.registers, values);
        case RegisterUniform::Type::MAT4:
            return glUniformMatrix4fv(constant.location, constant.uniform.registers / 4, GL_FALSE, values);
    }
}

} // namespace quellan::platform
