#pragma once
#include "engine/ui/TextInput.h"
#include "game/models/FootballerAppearance.h"

namespace game {

// Text fields for the name and the number on the back of the footballer's shirt.
class MVUniformTestClass : public engine::Component {
public:
    void ApplyTo(FootballerAppearance& look) const;

private:
    engine::Ptr<engine::TextInput> OutPutName, BackNumber;

    BOOST_DESCRIBE_CLASS(MVUniformTestClass, (engine::Component), (), (), (OutPutName, BackNumber))
};

}  // namespace game
