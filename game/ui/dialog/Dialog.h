#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Action.h"
#include "engine/core/Color.h"
#include "engine/core/Prefab.h"
#include "game/core/Debug.h"
#include "game/core/EnumNames.h"
#include "game/ui/design/CameraSetter.h"
#include "game/ui/dialog/DialogBaseHelper.h"

namespace game {

// Base class of all dialogs. The caller creates a dialog, sets up its content and opens it with RequestBegin
// or Show. The dialog waits for the player's answer, closes, calls OnEnded and is destroyed. Several dialogs
// can be open at the same time. A scene change destroys all of them without calling OnEnded. By default,
// dialogs are modal: everything behind them is dimmed and doesn't receive touches.
class Dialog : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;
    using EndedDelegate = engine::Action<Dialog&>;

    enum class SizeType { Non = 0, CommonSmall = 100, CommonMidium = 110, CommonLarge = 120 };
    enum class ModalType { Modeless = 0, Modal = 1, ModalWithNoMask = 2 };
    enum class DialogAnimeType { Anime1 = 0, Anime2 = 1 };

    static inline std::vector<ObjectPtr> DialogObjects;  // all existing dialogs, oldest first

    // Returns the path of the prefab for dialogs of class T. The prefab has the same name as the class.
    template <class T>
    static std::string PathOf() {
        return "UI/Dialog/Prefabs/" + std::string(TypeName<T>());
    }
    // Creates a dialog of class T. Logs an error and returns null if the prefab doesn't exist or doesn't
    // contain a T.
    template <class T>
    static engine::Ptr<T> Generate(const std::string& prefabPath = PathOf<T>());
    static engine::Ptr<Dialog> Generate(SizeType sizeType);

    // Must be called before any other setup function. Without a size, the dialog has the size specified in
    // its prefab.
    Dialog& SetupBase(std::optional<SizeType> sizeType = std::nullopt);

    void SetSize(SizeType sizeType);
    void SetSize(float width, float height);
    SizeType GetSize() const { return Size; }
    void Setup() { SetSize(Size); }  // applies the current size to the panel
    ModalType GetModal() const { return PrivateModal; }
    void SetModal(ModalType modal);
    void SetNonUGUIVisible(bool visible);  // shows or hides the models and particles in the dialog
    void SetBackGroundColorGradiate(engine::Color top, engine::Color bottom, engine::Color left,
                                    engine::Color right, float offsetVertical, float offsetHorizon);
    const ObjectPtr& GetContainer() const;  // returns the panel that contains the content
    const engine::Ptr<engine::ClipPlayer>& GetAnimation() const;

    // If true, the dialog appears in front of everything else, including fades and the loading indicator.
    // Must be set before opening the dialog.
    bool System = false;
    EndedDelegate OnEnded;
    // The animations for opening and closing the dialog. Set this after SetupBase, which restores the
    // default.
    DialogAnimeType DialogAnime = DialogAnimeType::Anime1;
    bool Selected = false;  // true once the player has answered

    void RequestBegin();     // opens the dialog and returns immediately; OnEnded reports the answer
    engine::Routine Show();  // opens the dialog and waits until it is closed
    // Opens the dialog and waits for the player's answer. The caller can then update the screen behind the
    // dialog before the dialog fades out.
    engine::Routine ShowUntilAnswered();
    engine::Routine Process();
    void RequestEnd();
    void CloseDialog();             // plays the closing animation, but doesn't destroy the dialog
    virtual void CloseTheDialog();  // called when the back key is pressed; closes the dialog by default
    // Handles the back key by calling CloseTheDialog of the newest dialog. There must be at least one dialog.
    static void ClearLastDialog();
    static void DestroyAll();  // destroys all dialogs without calling OnEnded, for scene changes
    static std::string MakeAnimeName(DialogAnimeType dialogAnimeType, bool open);
    void ChangeLayerSystemDialog();  // moves a system dialog to the render layer of system dialogs

    // Called when DialogFrameCaller has created the dialog's frame.
    virtual void OnCreatedBase(std::string name, ObjectPtr instance);

    void OnCreated() override;

protected:
    // Hooks for derived classes, called in this order while the dialog opens and closes. OnRegisted can load
    // content while the dialog is still invisible.
    virtual engine::Routine OnRegisted() { co_return; }
    virtual engine::Routine OnOpenAnimation();
    virtual engine::Routine OnAfterProcessOpen() { co_return; }
    virtual engine::Routine OnPreprocessClose() { co_return; }
    virtual engine::Routine OnCloseAnimation();
    virtual engine::Routine OnUnregist() { co_return; }  // called after OnEnded; then the dialog is destroyed

    // Runs a routine of the dialog. Meanwhile, the loading indicator is displayed in front of all dialogs.
    engine::Routine RunWorkUnderMask(engine::Routine work);

private:
    // Displays screen fades and the loading indicator in front of the dialogs (ScreenMask) or behind them
    // (Scene_Over).
    static void SetScreenMaskDepth(CameraSetter::DepthType depth);

    engine::Routine Open();
    engine::Routine OpenPreprocess();
    engine::Routine Close();
    engine::Routine PlayClip(std::string clip);
    void SetPanelInput(bool value);
    void UpdateModalMask();
    static void Remove(const ObjectPtr& object);

    SizeType Size = SizeType::Non;
    // Models and particles in the dialog. They are visible from the start of the opening animation to the end
    // of the closing animation.
    std::vector<engine::Ptr<engine::Component>> NonUGUIParts;
    engine::Ptr<game::DialogBaseHelper> DialogBaseHelper;
    ModalType PrivateModal = ModalType::Modal;

    BOOST_DESCRIBE_NESTED_ENUM(SizeType, Non, CommonSmall, CommonMidium, CommonLarge)
    BOOST_DESCRIBE_NESTED_ENUM(ModalType, Modeless, Modal, ModalWithNoMask)
    BOOST_DESCRIBE_NESTED_ENUM(DialogAnimeType, Anime1, Anime2)
    BOOST_DESCRIBE_CLASS(Dialog, (engine::Component), (OnEnded, OnCreatedBase), (),
                         (Size, NonUGUIParts, DialogBaseHelper, PrivateModal))
};

template <class T>
engine::Ptr<T> Dialog::Generate(const std::string& prefabPath) {
    if (!engine::Prefab::Exists(prefabPath)) {
        Debug::LogError("not found prefab path=[", prefabPath, "]");
        return nullptr;
    }
    ObjectPtr object = engine::Instantiate(prefabPath);
    if (!object) return nullptr;
    DialogObjects.push_back(object);
    if (engine::Ptr<T> dialog = object->Get<T>()) return dialog;
    Debug::LogError("not found dialog type=", TypeName<T>(), " path=[", prefabPath, "]");
    Remove(object);
    return nullptr;
}

}  // namespace game
