/*
 * Finds the controls of a scene by object name on the first frame and gives them sample values,
 * including the edge cases zero, a four-digit count and a full gauge.
 */
#include "engine/core/Register.h"
#include "engine/core/World.h"
#include "game/core/DateTime.h"
#include "game/shop/ExpirationViewSet.h"
#include "game/ui/widgets/CommonGaugeView.h"
#include "game/ui/widgets/CountBadge.h"

namespace {

// The name must match an object in the scene that has a component of type T, because the callers
// use the result without a check.
template <class T>
engine::Ptr<T> Named(const char* name) {
    return engine::World::Find(name)->template Get<T>();
}

// Fills the UI controls of the test scene Controls.json with sample values.
class ControlsScreen : public engine::Component {
public:
    void OnFirstFrame() override {
        Named<game::CountBadge>("One")->Show(7);
        Named<game::CountBadge>("Many")->Show(1000);
        Named<game::CountBadge>("Nothing")->Show(0);
        Named<game::CommonGaugeView>("Gauge")->Initialze(370, 880, false, 200);
        Named<game::CommonGaugeView>("FullGauge")->Initialze(1, 1, true);
        Named<game::ExpirationViewSet>("Expiry")->SetupExpiration(
            game::ExpirationViewSet::PurposeType::Receive, "2030-12-31 23:59:00");
    }

private:
    BOOST_DESCRIBE_CLASS(ControlsScreen, (engine::Component), (), (), ())
};

}  // namespace

REGISTER_COMPONENT(ControlsScreen)
