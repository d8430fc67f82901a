#include "system/gfx/shader/Programs.h"

#include "system/gfx/shader/Program.h"

namespace quellan {
namespace {

/// Goes on working when a pass disposes it.
class PermanentProgram final : public Program {
public:
    using Program::Program;

private:
    void onDispose() override {}
};

} // namespace

Ref<Program> Programs::get(const Shader& vertexShader, const Shader& fragmentShader) {
    Ref<Program>& program = instance().mByShaders[{vertexShader.name(), fragmentShader.name()}];
    if (!program) {
        program = make<PermanentProgram>(vertexShader, fragmentShader);
    }
    return program;
}

} // namespace quellan
