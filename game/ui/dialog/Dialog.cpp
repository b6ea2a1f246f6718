/*
 * Runs a dialog from its creation to its destruction. RequestBegin, Show and ShowUntilAnswered
 * start the coroutine Process, which opens the dialog, waits until Selected is true, closes the
 * dialog, calls OnEnded and removes the object. RequestEnd sets Selected and so lets Process
 * continue. All dialogs share the list DialogObjects, which serves the back key and DestroyAll.
 * The frame arrives separately through OnCreatedBase, so the functions for size and mask leave the
 * nodes alone while DialogBaseHelper is null.
 */
#include "game/ui/dialog/Dialog.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "engine/core/RenderLayers.h"
#include "engine/draw/Camera.h"
#include "game/ui/dialog/DialogController.h"
#include "game/ui/screens/GameSceneManager.h"

namespace game {
namespace {

struct PanelSize {
    Dialog::SizeType type;
    glm::vec2 size;
};
constexpr PanelSize panelSizes[] = {
    {Dialog::SizeType::CommonSmall, {640, 360}},
    {Dialog::SizeType::CommonMidium, {960, 560}},
    {Dialog::SizeType::CommonLarge, {1280, 720}},
};

void Resize(engine::Transform& panel, glm::vec2 size) {
    // Puts both anchors at the same point, so that the panel doesn't stretch with its parent and
    // the size delta is its whole size.
    panel.SetAnchors(panel.AnchorMin(), panel.AnchorMin());
    panel.SetSizeDelta(size);
}

}  // namespace

engine::Ptr<Dialog> Dialog::Generate(SizeType sizeType) {
    engine::Ptr<Dialog> dialog = Generate<Dialog>();
    if (dialog) dialog->SetupBase(sizeType);
    return dialog;
}

void Dialog::Remove(const ObjectPtr& object) {
    auto found = std::find(DialogObjects.begin(), DialogObjects.end(), object);
    // An object that is no longer in the list is still destroyed below.
    if (found != DialogObjects.end()) DialogObjects.erase(found);
    engine::Destroy(object);
}

void Dialog::OnCreated() {
    if (IsEnabled()) SetSize(Size);
}

void Dialog::OnCreatedBase(std::string, ObjectPtr instance) {
    // The member DialogBaseHelper hides the class of the same name, so the type needs the prefix
    // game::.
    if (instance) DialogBaseHelper = instance->GetInChildren<game::DialogBaseHelper>();
    // A SizeType that was set before the frame existed has only been stored. Now there is a panel
    // to apply it to.
    SetSize(Size);
}

Dialog& Dialog::SetupBase(std::optional<SizeType> sizeType) {
    Selected = false;
    UpdateModalMask();
    DialogAnime = DialogAnimeType::Anime1;
    // Touches stay disabled until Open enables them after the opening animation. This call needs
    // the frame, so it must exist by now.
    SetPanelInput(false);
    SetNonUGUIVisible(false);
    SetSize(sizeType.value_or(Size));
    return *this;
}

void Dialog::SetSize(SizeType sizeType) {
    Size = sizeType;
    // Non has no entry in the table and leaves the panel as it is. CommonMidium, for example,
    // makes it 960 by 560.
    if (sizeType == SizeType::Non) return;
    const PanelSize* panel = std::ranges::find(panelSizes, sizeType, &PanelSize::type);
    if (panel == std::end(panelSizes))
        Debug::LogWarning("wrong dialog size=", static_cast<int>(sizeType));
    else if (DialogBaseHelper)
        Resize(GetContainer()->transform, panel->size);
}

void Dialog::SetSize(float width, float height) {
    // Non marks a custom size, so a later call of Setup doesn't replace it with a size from the
    // table.
    Size = SizeType::Non;
    if (DialogBaseHelper) Resize(GetContainer()->transform, {width, height});
}

void Dialog::SetModal(ModalType modal) {
    PrivateModal = modal;
    UpdateModalMask();
}

void Dialog::UpdateModalMask() {
    if (!DialogBaseHelper) return;
    // The two masks are independent: Modal blocks touches and dims, ModalWithNoMask only blocks
    // touches, and Modeless does neither.
    if (const auto& blocker = DialogBaseHelper->MaskRaycast)
        blocker->SetActive(PrivateModal != ModalType::Modeless);
    if (const auto& dimmer = DialogBaseHelper->MaskImage) dimmer->SetActive(PrivateModal == ModalType::Modal);
}

void Dialog::SetNonUGUIVisible(bool visible) {
    for (const auto& part : NonUGUIParts)
        if (part) part->SetEnabled(visible);
}

// Enables or disables touches on the panel. Doesn't use SetInteractable, because the buttons would look
// disabled while the dialog opens and closes.
void Dialog::SetPanelInput(bool value) { DialogBaseHelper->PanelCanvasGroup->SetBlocksTouches(value); }

void Dialog::SetScreenMaskDepth(CameraSetter::DepthType depth) {
    if (const auto& camera = GameSceneManager::Instance()->MaskCamera)
        camera->Depth = static_cast<float>(CameraSetter::CalcDepth(depth, 0));
}

void Dialog::SetBackGroundColorGradiate(engine::Color top, engine::Color bottom, engine::Color left,
                                        engine::Color right, float offsetVertical, float offsetHorizon) {
    const auto& gradient = DialogBaseHelper->BackGroundColor;
    gradient->SetColors(top, bottom, left, right);
    gradient->SetOffsets(offsetVertical, offsetHorizon);
}

const Dialog::ObjectPtr& Dialog::GetContainer() const { return DialogBaseHelper->PanelCanvasGroup->Object(); }
const engine::Ptr<engine::ClipPlayer>& Dialog::GetAnimation() const { return DialogBaseHelper->Animation; }

void Dialog::RequestBegin() { StartRoutine(Process()); }

engine::Routine Dialog::Show() {
    engine::RoutineHandle process = StartRoutine(Process());
    co_await process;
}

engine::Routine Dialog::ShowUntilAnswered() {
    RequestBegin();
    co_await engine::Until([this] { return Selected; });
}

// Opens the dialog, waits for the player's answer, and then closes and destroys the dialog.
engine::Routine Dialog::Process() {
    co_await Open();
    co_await engine::Until([this] { return Selected; });
    co_await Close();
    // RunWorkUnderMask left the mask behind the dialogs. It returns to the front before OnEnded,
    // so that a fade started by the handler covers the screen.
    SetScreenMaskDepth(CameraSetter::DepthType::ScreenMask);
    OnEnded(*this);
    co_await OnUnregist();
    // CleanUp waits for the next frame before it releases anything, so the removal below still
    // comes first.
    DialogController::Instance()->CleanUp();
    // This must be the last step, because the steps above still use the dialog.
    Remove(Object());
}

engine::Routine Dialog::Open() {
    co_await OpenPreprocess();
    SetNonUGUIVisible(true);
    co_await OnOpenAnimation();
    SetPanelInput(true);
    co_await OnAfterProcessOpen();
}

// Loads the content and arranges the layout while the dialog is still invisible.
engine::Routine Dialog::OpenPreprocess() {
    const bool needsLayout = static_cast<bool>(DialogBaseHelper->LayoutRect);
    if (needsLayout) DialogBaseHelper->WholeCanvasGroup->SetAlpha(0);
    DialogController::Instance()->Regist(*this);

    // Keep the dialog invisible until its content is loaded.
    constexpr bool isOpening = true;
    GetAnimation()->Show(MakeAnimeName(DialogAnime, isOpening), 0);
    co_await RunWorkUnderMask(OnRegisted());

    if (needsLayout) {
        constexpr int layoutFrames = 3;
        // The content is loaded by now, and the layout gets three frames at alpha 0 to settle
        // before the opening animation starts.
        co_await engine::Frames(layoutFrames);
        DialogBaseHelper->WholeCanvasGroup->SetAlpha(1);
    }
}

engine::Routine Dialog::RunWorkUnderMask(engine::Routine work) {
    SetScreenMaskDepth(CameraSetter::DepthType::ScreenMask);
    co_await std::move(work);
    SetScreenMaskDepth(CameraSetter::DepthType::Scene_Over);
}

engine::Routine Dialog::Close() {
    co_await OnPreprocessClose();
    co_await OnCloseAnimation();
    SetNonUGUIVisible(false);
}

engine::Routine Dialog::OnOpenAnimation() { return PlayClip(MakeAnimeName(DialogAnime, true)); }
engine::Routine Dialog::OnCloseAnimation() { return PlayClip(MakeAnimeName(DialogAnime, false)); }

engine::Routine Dialog::PlayClip(std::string clip) {
    GetAnimation()->Play(clip);
    do {
        // The wait comes before the first check, so even a clip that ends at once takes one frame.
        co_await engine::NextFrame();
    } while (GetAnimation()->IsPlaying());
}

std::string Dialog::MakeAnimeName(DialogAnimeType dialogAnimeType, bool open) {
    // Anime1 with open set gives "Dialog_DialogAnime1_Open", which must be the name of a clip in
    // the frame.
    return "Dialog_Dialog" + EnumName(dialogAnimeType) + (open ? "_Open" : "_Close");
}

void Dialog::RequestEnd() {
    // Process notices the flag and does the closing. If the dialog is still opening, the opening
    // finishes first.
    Selected = true;
    SetPanelInput(false);
}

void Dialog::CloseDialog() { StartRoutine(Close()); }
void Dialog::CloseTheDialog() { RequestEnd(); }

void Dialog::ClearLastDialog() {
    if (auto dialog = DialogObjects.back()->Get<Dialog>()) dialog->CloseTheDialog();
}

void Dialog::DestroyAll() {
    if (DialogObjects.empty()) return;
    // The list is emptied before the first object is destroyed, so changes to DialogObjects during
    // the destruction can't disturb this loop.
    for (const ObjectPtr& dialog : std::exchange(DialogObjects, {})) engine::Destroy(dialog);
    // The destroyed dialogs no longer get to the step in Process that restores this depth.
    SetScreenMaskDepth(CameraSetter::DepthType::ScreenMask);
}

static void SetLayerOfActiveRects(const engine::Ptr<engine::SceneObject>& object, int layer) {
    // An inactive object ends the descent, so its whole subtree keeps its layer. An active object
    // that isn't a rect keeps its own layer, but its children are still visited.
    if (!object->ActiveInHierarchy()) return;
    if (object->transform.IsRect()) object->layer = layer;
    for (const auto& child : object->Children()) SetLayerOfActiveRects(child, layer);
}

void Dialog::ChangeLayerSystemDialog() {
    if (!System) return;
    const int layer = engine::RenderLayers::Number(GetName(CameraSetter::DepthType::SystemDialog));
    SetLayerOfActiveRects(Object(), layer);
}

REGISTER_COMPONENT(Dialog)

}  // namespace game
