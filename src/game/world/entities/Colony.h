#pragma once

#include <string>
#include <vector>

#include "game/world/entities/Location.h"

namespace quellan {

class Factory;
class Injection;
class RenderObject;

/// The settlement at the centre of a region. It consumes goods and grows in level, with a mesh for each level and
/// fireworks for each change. Colonies are named by the order in which they were made.
class Colony : public Location {
public:
    static Colony* find(int id);
    /// The next colony is the first again: at the end of a world.
    static void resetCounter();
    /// Bakes the shared shadow image again, after the GPU context was lost.
    static void restoreShadow();

    std::string name() const override;
    std::string typeName() const override;

    void applyData(const Value& data) override;
    int maxLevel() const { return mMaxLevel; }
    int activePlayers() const { return mActivePlayers; }
    /// The goods that make it grow, the scarcest first.
    const Goods& primary() const override { return mPrimary; }
    /// The primary goods and then all the others that it stores, each part with the scarcest first.
    const Goods& input() const override { return mInput; }
    void setLevel(int level) override;
    Value createObject() const override;

    void addFactory(Factory& factory);
    /// The factory's place among those of its type in this colony, from 1; 0 for a stranger.
    int getFactoryIdx(const Factory& factory) const;

    /// Does nothing while fireworks are running.
    void startFireWorks(double milliseconds);
    /// Fireworks are due, whether they are seen or not.
    bool fireworkTimer() const;

    XDisplayObject* openSelector(const Value& params = {}) override;
    void onShow() override;
    void onHide() override;
    void update() override;

protected:
    void setUp() override;
    void loadMesh() override;
    Ref<XDisplayObject> createMiniInfo() override;
    void updateZoomGoods() override;

private:
    void sortGoodsByStock(const Value& storage);
    void renderShadowMap();

    int mNumber = 0;
    int mMaxLevel = 0;
    int mActivePlayers = 0;
    Goods mPrimary;
    Goods mInput;
    std::vector<Weak<Factory>> mFactories;
    Ref<RenderObject> mFireworks;
    double mFireworksEnd = 0;
    Ref<Injection> mShadow;
    Ref<Injection> mMarker;
    /// It is baked as soon as all of the mesh is there.
    bool mShadowOutdated = false;
};

} // namespace quellan
