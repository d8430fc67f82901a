#pragma once

#include "screens/map/Marker.h"

namespace quellan {

class Factory;
class Mesh3D;

/// The base of the screens in which players put money into a factory. It stands on the factory, names it and shows
/// what it makes, and closes when it goes.
class FactoryMarker : public Marker {
public:
    explicit FactoryMarker(Factory* factory);

protected:
    void setUp() override;
    void onLoadComplete() override;
    /// The tree stands, and the factory exists.
    virtual void onReady() = 0;

    Factory& factory() const { return *mFactory; }
    /// Lets the model turn in "uiHook".
    void showModel(Ref<Mesh3D> model);
    /// Asks who has put in how much, and what the next time costs. The button waits for the answer.
    void askForInvestments(XButton& button, Method<NetRequest&> onAnswer);
    /// Tells the player when it is not.
    bool checkAccessible() const;

private:
    /// Held, since an answer may arrive while the screen fades out after the factory has gone.
    Ref<Factory> mFactory;
};

} // namespace quellan
