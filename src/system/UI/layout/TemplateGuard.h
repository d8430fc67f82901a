#pragma once

#include <cstddef>
#include <vector>

namespace quellan {

class XTemplate;

/// Keeps the application of templates finite. One guard stands for each template that is being applied.
class TemplateGuard {
public:
    /// The templates being applied, the outermost first.
    struct Stack {
        std::vector<const XTemplate*> open;
        std::size_t applied = 0; ///< since the outermost began
    };

    /// Throws when the template is already being applied, or when templates nest or multiply beyond all reason.
    TemplateGuard(Stack& stack, const XTemplate& applied);
    ~TemplateGuard() { mStack.open.pop_back(); }
    TemplateGuard(const TemplateGuard&) = delete;
    TemplateGuard& operator=(const TemplateGuard&) = delete;

private:
    Stack& mStack;
};

} // namespace quellan
