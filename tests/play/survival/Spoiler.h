#pragma once

#include <map>
#include <string>
#include <vector>

#include "play/survival/Dice.h"
#include "support/Value.h"

namespace quellan::test {

/// Damages records: a member or item is dropped, mistyped, made huge, repeated, or names what does not exist. It
/// prefers the places that it has damaged least, so that in time every member of every record has its turn.
class Spoiler {
public:
    explicit Spoiler(Dice& dice) : mDice(dice) {}

    /// Damages one place of a record of this kind, and says what it did.
    std::string spoil(Value& record, const std::string& kind);

private:
    struct Place {
        std::string name;
        Value* value;
        double weight;
    };

    void collect(Value& value, const std::string& name, std::vector<Place>& places);
    void inflateAmounts(Value& value);
    Value damaged(const Value& value);
    Value ofOtherKind();
    Value swollen(const Value& value);
    Value misleading(const Value& value);

    Dice& mDice;
    std::map<std::string, int> mTurns;
};

} // namespace quellan::test
