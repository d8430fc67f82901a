#include "system/UI/layout/TemplateGuard.h"

#include <algorithm>
#include <stdexcept>

#include "system/UI/layout/XTemplate.h"

namespace quellan {
namespace {

constexpr std::size_t MAX_DEPTH = 32;
constexpr std::size_t MAX_APPLIED = 10'000;

} // namespace

TemplateGuard::TemplateGuard(Stack& stack, const XTemplate& applied) : mStack(stack) {
    if (std::ranges::find(stack.open, &applied) != stack.open.end()) {
        throw std::runtime_error("Template " + applied.name() + " names itself");
    }
    stack.applied = stack.open.empty() ? 1 : stack.applied + 1;
    if (stack.open.size() >= MAX_DEPTH || stack.applied > MAX_APPLIED) {
        throw std::runtime_error("Template " + stack.open.front()->name() + " is too large");
    }
    stack.open.push_back(&applied);
}

} // namespace quellan
