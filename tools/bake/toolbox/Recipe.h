#pragma once

#include <string>
#include <utility>

#include "bake/frame/Source.h"
#include "bake/toolbox/Color.h"

namespace quellan::bake {

/// Takes the words of one line of a recipe in turn. A word that is missing or of the wrong kind fails the source.
class RecipeLine {
public:
    RecipeLine(const Source& source, Source::Line line) : mSource(source), mLine(std::move(line)) {}

    bool atEnd() const { return mNext == mLine.words.size(); }
    const std::string& word();
    double number(double min, double max);
    int whole(int min, int max);
    /// Written "#RRGGBB".
    Color color();
    /// Fails when words are left over.
    void finish() const;

    [[noreturn]] void fail(const std::string& message) const { mSource.fail(mLine.number, message); }

private:
    const Source& mSource;
    Source::Line mLine;
    size_t mNext = 0;
};

} // namespace quellan::bake
