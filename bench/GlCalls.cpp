// Stands between the GL back end and the driver, and counts. A function that is missing from the list below goes
// straight to the driver; `nm -Du quellan-bench | grep ' gl'` names those.

#include "GlCalls.h"

#include <GLES3/gl3.h>
#include <dlfcn.h>

namespace {

std::size_t sCalls = 0;

template <const char* NAME, class Result, class... Arguments>
Result countAndPassOn(Arguments... arguments) {
    static const auto driver =
        reinterpret_cast<Result (*)(Arguments...)>(dlsym(dlopen("libGLESv2.so.2", RTLD_LAZY), NAME));
    ++sCalls;
    return driver(arguments...);
}

} // namespace

std::size_t quellan::bench::glCallCount() {
    return sCalls;
}

// An indirect function needs no parameter list of its own, so one line defines each.
// NOLINTBEGIN(bugprone-macro-parentheses): the argument is a name.
#define COUNTED(function)                                 \
    constexpr char function##Name[] = #function;          \
    extern "C" decltype(&function) function##Resolver() { \
        return &countAndPassOn<function##Name>;           \
    }                                                     \
    extern "C" [[gnu::ifunc(#function "Resolver")]] decltype(function) function;
// NOLINTEND(bugprone-macro-parentheses)

COUNTED(glActiveTexture)
COUNTED(glAttachShader)
COUNTED(glBindBuffer)
COUNTED(glBindFramebuffer)
COUNTED(glBindRenderbuffer)
COUNTED(glBindSampler)
COUNTED(glBindTexture)
COUNTED(glBindVertexArray)
COUNTED(glBlendFunc)
COUNTED(glBlitFramebuffer)
COUNTED(glBufferData)
COUNTED(glBufferSubData)
COUNTED(glCheckFramebufferStatus)
COUNTED(glClear)
COUNTED(glClearColor)
COUNTED(glColorMask)
COUNTED(glCompileShader)
COUNTED(glCompressedTexSubImage2D)
COUNTED(glCreateProgram)
COUNTED(glCreateShader)
COUNTED(glCullFace)
COUNTED(glDeleteBuffers)
COUNTED(glDeleteFramebuffers)
COUNTED(glDeleteProgram)
COUNTED(glDeleteRenderbuffers)
COUNTED(glDeleteShader)
COUNTED(glDeleteTextures)
COUNTED(glDeleteVertexArrays)
COUNTED(glDepthFunc)
COUNTED(glDepthMask)
COUNTED(glDisable)
COUNTED(glDisableVertexAttribArray)
COUNTED(glDrawArrays)
COUNTED(glDrawElements)
COUNTED(glEnable)
COUNTED(glEnableVertexAttribArray)
COUNTED(glFinish)
COUNTED(glFramebufferRenderbuffer)
COUNTED(glFramebufferTexture2D)
COUNTED(glGenBuffers)
COUNTED(glGenFramebuffers)
COUNTED(glGenRenderbuffers)
COUNTED(glGenSamplers)
COUNTED(glGenTextures)
COUNTED(glGenVertexArrays)
COUNTED(glGetActiveAttrib)
COUNTED(glGetAttribLocation)
COUNTED(glGetError)
COUNTED(glGetFloatv)
COUNTED(glGetIntegerv)
COUNTED(glGetProgramInfoLog)
COUNTED(glGetProgramiv)
COUNTED(glGetShaderInfoLog)
COUNTED(glGetShaderiv)
COUNTED(glGetString)
COUNTED(glGetUniformLocation)
COUNTED(glLinkProgram)
COUNTED(glReadPixels)
COUNTED(glRenderbufferStorage)
COUNTED(glSamplerParameterf)
COUNTED(glSamplerParameteri)
COUNTED(glScissor)
COUNTED(glShaderSource)
COUNTED(glTexParameteri)
COUNTED(glTexStorage2D)
COUNTED(glTexSubImage2D)
COUNTED(glUniform1fv)
COUNTED(glUniform1i)
COUNTED(glUniform2fv)
COUNTED(glUniform3fv)
COUNTED(glUniform4fv)
COUNTED(glUniformMatrix4fv)
COUNTED(glUseProgram)
COUNTED(glVertexAttribPointer)
COUNTED(glViewport)
