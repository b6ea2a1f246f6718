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

// Base of everything that pops up over a screen. Its maker fills it and then starts it: it opens, waits for
// an answer, closes, calls back and is destroyed. Any number may be open; a scene change ends them all
// without an answer. Modal by default: what lies behind is dimmed and takes no touches.
class Dialog : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;
    using EndedDelegate = engine::Action<Dialog&>;

    enum class SizeType { Non = 0, CommonSmall = 100, CommonMidium = 110, CommonLarge = 120 };
    enum class ModalType { Modeless = 0, Modal = 1, ModalWithNoMask = 2 };
    enum class DialogAnimeType { Anime1 = 0, Anime2 = 1 };

    static inline std::vector<ObjectPtr> DialogObjects;  // of all that haven't ended, oldest first

    // A dialog's prefab bears the name of its class.
    template <class T>
    static std::string PathOf() {
        return "UI/Dialog/Prefabs/" + std::string(TypeName<T>());
    }
    // Nothing, with a line in the log, when there is no such prefab or it holds no T.
    template <class T>
    static engine::Ptr<T> Generate(const std::string& prefabPath = PathOf<T>());
    static engine::Ptr<Dialog> Generate(SizeType sizeType);

    // First of all after the making; without a size the prefab's counts.
    Dialog& SetupBase(std::optional<SizeType> sizeType = std::nullopt);

    void SetSize(SizeType sizeType);
    void SetSize(float width, float height);
    SizeType GetSize() const { return Size; }
    void Setup() { SetSize(Size); }
    ModalType GetModal() const { return PrivateModal; }
    void SetModal(ModalType modal);
    void SetNonUGUIVisible(bool visible);
    void SetBackGroundColorGradiate(engine::Color top, engine::Color bottom, engine::Color left,
                                    engine::Color right, float offsetVertical, float offsetHorizon);
    const ObjectPtr& GetContainer() const;  // the panel
    const engine::Ptr<engine::ClipPlayer>& GetAnimation() const;

    bool System = false;  // lies over the screen mask and all other dialogs; to be set before it opens
    EndedDelegate OnEnded;
    DialogAnimeType DialogAnime = DialogAnimeType::Anime1;  // set by SetupBase
    bool Selected = false;                                  // an answer was given

    // Life.
    void RequestBegin();     // opens it and returns; the answer comes by OnEnded
    engine::Routine Show();  // opens it and ends when it has ended; then its answer can be read
    engine::Routine Process();
    void RequestEnd();
    void CloseDialog();             // the closing movement alone
    virtual void CloseTheDialog();  // cancelled by the back key
    static void ClearLastDialog();
    static void DestroyAll();  // without answers, for a change of scene
    static std::string MakeAnimeName(DialogAnimeType dialogAnimeType, bool open);
    void ChangeLayerSystemDialog();

    // Handler of the placeholder of its frame.
    virtual void OnCreatedBase(std::string name, ObjectPtr instance);

    void OnCreated() override;

protected:
    // Steps of its life for the kinds of dialogs.
    virtual engine::Routine OnRegisted() { co_return; }  // it stands on its layer; content may still load
    virtual engine::Routine OnOpenAnimation();
    virtual engine::Routine OnAfterProcessOpen() { co_return; }
    virtual engine::Routine OnPreprocessClose() { co_return; }
    virtual engine::Routine OnCloseAnimation();
    virtual engine::Routine OnUnregist() { co_return; }  // after the callback

    // Where the fades and the busy mark are drawn: under a dialog once it opens, above it while it works.
    static void PlaceScreenMask(CameraSetter::DepthType depth);

private:
    engine::Routine Open();
    engine::Routine OpenPreprocess();
    engine::Routine Close();
    engine::Routine PlayClip(std::string clip);
    void SetPanelInput(bool value);
    void UpdateModalMask();
    static void Withdraw(const ObjectPtr& object);

    SizeType Size = SizeType::Non;
    std::vector<engine::Ptr<engine::Component>> NonUGUIParts;  // models and particles, seen while it is open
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
    Withdraw(object);
    return nullptr;
}

}  // namespace game
