#pragma once

#include "bake/ground/Diorama.h"
#include "bake/ground/PropKinds.h"
#include "bake/toolbox/Recipe.h"
#include "system/math/Random.h"

namespace quellan::bake::ground {

/// What the ground sprites of some eras are made of.
struct PropStyle {
    enum class Plants { Crystals, Scrub, Trees };

    static PropStyle read(RecipeLine& settings);

    Color darkStone;
    Color lightStone;
    Plants plants = Plants::Crystals;
    Color darkPlant;
    Color lightPlant;
};

/// Builds one ground sprite.
class PropMaker {
public:
    static Diorama make(const PropStyle& style, PropKind kind, int variant);

private:
    PropMaker(const PropStyle& style, int seed) : mStyle(style), mRandom(seed) {}

    using AddOne = void (PropMaker::*)(double u, double v, double radius);

    double between(double min, double max) { return mix(min, max, mRandom.randomNumber()); }
    /// Sets so many things around the centre, from the largest down.
    void cluster(AddOne addOne, int count, double largest, double smallest);
    void addPlants(int count);

    void addFaceted(double u, double v, double radius, double top, const Color& foot, const Color& crown);
    void addStone(double u, double v, double radius);
    void addCrystal(double u, double v, double radius);
    void addCrown(double u, double v, double radius);
    void crackGround();

    const PropStyle& mStyle;
    Random mRandom;
    Diorama mDiorama;
};

} // namespace quellan::bake::ground
