#pragma once

#include <map>
#include <string>
#include <utility>

#include "system/basic/BaseObject.h"
#include "system/basic/Singleton.h"
#include "system/gfx/shader/Shader.h"

namespace quellan {

class Program;

/// One program for each pair of shaders, so that nothing is compiled twice however often its pass is made.
class Programs : public BaseObject, public Singleton<Programs> {
public:
    /// Disposing does not harm it. Keep it rather than ask for it in every frame.
    static Ref<Program> get(const Shader& vertexShader, const Shader& fragmentShader);

private:
    std::map<std::pair<std::string, std::string>, Ref<Program>> mByShaders;
};

} // namespace quellan
