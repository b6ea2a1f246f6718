#pragma once
#include "engine/ui/TextInput.h"
#include "game/models/FootballerAppearance.h"

namespace game {

// Prints the entered name and number on the shirt.
class MVUniformTestClass : public engine::Component {
public:
    void Print(FootballerAppearance& look) const;

private:
    engine::Ptr<engine::TextInput> OutPutName, BackNumber;

    BOOST_DESCRIBE_CLASS(MVUniformTestClass, (engine::Component), (), (), (OutPutName, BackNumber))
};

}  // namespace game
