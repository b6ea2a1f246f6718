#include "engine/core/Register.h"
#include "game/ui/dialog/Dialog.h"
#include "game/ui/widgets/SimpleCaller.h"

namespace game {

// A placeholder for the frame of a dialog. Creates the frame and passes it to the dialog.
class DialogFrameCaller : public SimpleCaller {
protected:
    ObjectPtr OnCreatePrefab() override {
        auto dialog = Object()->GetInParents<Dialog>();
        ObjectPtr frame = SimpleCaller::OnCreatePrefab();
        if (dialog) dialog->OnCreatedBase(Object()->name, frame);
        return frame;
    }

private:
    BOOST_DESCRIBE_CLASS(DialogFrameCaller, (SimpleCaller), (), (), ())
};

REGISTER_COMPONENT(DialogFrameCaller)

}  // namespace game
