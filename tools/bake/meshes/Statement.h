#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "bake/frame/Source.h"
#include "bake/toolbox/Color.h"
#include "system/math/V3D.h"

namespace quellan::bake {

/// One line of a mesh recipe: words, then options written `key=value`. Whatever is missing or malformed is blamed on
/// the line. It refers to its source, which must outlive it.
class Statement {
public:
    using Numbers = std::vector<double>;

    Statement(const Source& source, const Source::Line& line);

    size_t wordCount() const { return mWords.size(); }
    const std::string& word(size_t index) const;
    /// A word such as "2,0.5", with at least `least` and at most `most` numbers.
    Numbers numbers(size_t index, size_t least, size_t most) const;
    V3D vector(size_t index) const;

    bool has(const std::string& key) const { return mOptions.contains(key); }
    std::string text(const std::string& key, const std::string& fallback = "") const;
    double number(const std::string& key, double fallback) const;
    /// As many numbers as `fallback` has. A single one stands for all of them.
    Numbers numbers(const std::string& key, const Numbers& fallback) const;
    V3D vector(const std::string& key, const V3D& fallback) const;
    /// A whole number from `least` to 256.
    int count(const std::string& key, int fallback, int least) const;
    /// Reads "#RRGGBB".
    Color color(const std::string& text) const;

    /// Takes over the options that this line does not set itself.
    void inherit(const Statement& defaults);
    /// Fails for an option that nobody has asked for: most likely a slip of the pen.
    void rejectUnusedOptions() const;
    [[noreturn]] void fail(const std::string& message) const;

private:
    Numbers parse(const std::string& list, size_t least, size_t most) const;

    const Source* mSource;
    int mLine;
    std::vector<std::string> mWords;
    std::map<std::string, std::string> mOptions;
    mutable std::set<std::string> mUsedOptions;
};

} // namespace quellan::bake
