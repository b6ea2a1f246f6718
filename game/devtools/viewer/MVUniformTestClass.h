#pragma once
#include "engine/ui/TextInput.h"
#include "game/models/FootballerLook.h"

namespace game {

// Tries a name and a number on the shirt.
class MVUniformTestClass : public engine::Component {
public:
    void Print(FootballerLook& look) const;

private:
    engine::Ptr<engine::TextInput> OutPutName, BackNumber;

    BOOST_DESCRIBE_CLASS(MVUniformTestClass, (engine::Component), (), (), (OutPutName, BackNumber))
};

}  // namespace game
