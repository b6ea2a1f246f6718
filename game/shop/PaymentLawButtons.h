#pragma once
#include "engine/core/Component.h"
#include "engine/core/SceneObject.h"

namespace game {

// Buttons that open the legal notices about payments. They are only visible in regions that require them.
class PaymentLawButtons : public engine::Component {
public:
    void OnCreated() override;

    void OnClickFundButton();
    void OnClickComacialButton();

private:
    engine::Ptr<engine::SceneObject> FundButton, ComacialButton;

    BOOST_DESCRIBE_CLASS(PaymentLawButtons, (engine::Component), (OnClickFundButton, OnClickComacialButton),
                         (), (FundButton, ComacialButton))
};

}  // namespace game
