/*
 * Shows a footballer chosen through lists, and runs the batches of figures and the icon captures
 * on top of that. FillLists builds the lists, places keeps the chosen index in each, and Chosen
 * joins the two for Look, the labels and the animation, so each list needs at least one entry. The
 * routines that load figures share one handle: Show stops the running one and starts its own,
 * while adding, deleting and capturing do nothing as long as one runs. ApplyAnimation follows the
 * loading, because new models still need the chosen animation and the paused state.
 */
#include "game/devtools/MVSceneController.h"

#include <algorithm>
#include <set>

#include "engine/core/Register.h"
#include "game/core/EnumNames.h"
#include "game/core/SaveDataUtility.h"
#include "game/devtools/MVCaptureController.h"
#include "game/masterdata/equipment/MasterEquipmentDatabase.h"
#include "game/masterdata/equipment/UniformDatabase.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/ui/CommonHeaderController.h"

namespace game {
namespace {

constexpr int standIn = 1000101;  // who has no head of his own
constexpr int batch = 10;

struct View {
    const char* name;
    glm::vec3 position;
    float fieldOfView;
};
constexpr View views[] = {
    {"whole", {0, 1.1f, -6}, 24}, {"head", {0, 1.72f, -4}, 8.5f}, {"far", {0, 3, -14}, 30}};

}  // namespace

engine::Routine MVSceneController::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderInvisibleAndBackground(false, nullptr, false);
    FillLists();
    Show();
    co_await SceneBase::OnStart();
}

void MVSceneController::FillLists() {
    auto& heads = lists[static_cast<std::size_t>(Choice::Head)];
    // The ID of standIn ends in 1 as well, so the limit keeps it out here and it is added once, at
    // the end.
    for (const auto& card : FootballerDatabase::GetAll())
        if (card.Id % 10 == 1 && card.Id < standIn) heads.push_back({std::to_string(card.Id), card.Id});
    heads.push_back({std::to_string(standIn), standIn});

    // The sets drop duplicates and sort the numbers. The 0 in logos and boots is offered even if
    // no row has it.
    std::set<int> kits, logos{0}, boots{0};
    for (const auto& kit : UniformDatabase::GetAll()) {
        kits.insert({kit.Texture1, kit.Texture2, kit.GkTexture1, kit.GkTexture2});
        logos.insert({kit.ChestLogo1, kit.ChestLogo2});
    }
    for (const auto& equipment : MasterEquipmentDatabase::GetAll()) boots.insert(equipment.Texture);
    for (auto [choice, numbers] :
         {std::pair(Choice::Uniform, &kits), {Choice::Logo, &logos}, {Choice::Equipment, &boots}})
        for (int number : *numbers)
            lists[static_cast<std::size_t>(choice)].push_back({std::to_string(number), number});
    for (const auto& body : EnumMembers<BodyType>())
        lists[static_cast<std::size_t>(Choice::Body)].push_back(
            {std::string(body.name), static_cast<int>(body.value)});
    for (const std::string& animation : AnimationList)
        lists[static_cast<std::size_t>(Choice::Animation)].push_back({animation});
    // Keeps the order of views, because Step uses the chosen place as an index into both.
    for (const View& view : views) lists[static_cast<std::size_t>(Choice::Camera)].push_back({view.name});
}

void MVSceneController::OnNext(int choice) { Step(choice, 1); }
void MVSceneController::OnPrevious(int choice) { Step(choice, -1); }

void MVSceneController::Step(int choice, int way) {
    auto& place = places[static_cast<std::size_t>(choice)];
    const std::size_t count = lists[static_cast<std::size_t>(choice)].size();
    // Adding count first keeps a step back from falling below 0: with 3 entries, back from 0 gives
    // (0 + 3 - 1) % 3 = 2, and forward from 2 gives 6 % 3 = 0.
    place = (place + count + static_cast<std::size_t>(way)) % count;
    // Only a change to the figure itself needs a new load. Animation and camera act on what is
    // already there.
    if (static_cast<Choice>(choice) == Choice::Animation)
        ApplyAnimation();
    else if (static_cast<Choice>(choice) == Choice::Camera)
        Eye->transform().SetLocalEulerAngles({0, 0, 0});
    else
        Show();
    const View& view = views[places[static_cast<std::size_t>(Choice::Camera)]];
    Eye->transform().SetLocalPosition(view.position);
    Eye->FieldOfView = view.fieldOfView;
    // Labels must be in the order of Choice, as the index is turned into one.
    for (std::size_t i = 0; i < Labels.size(); ++i) Labels[i]->SetText(Chosen(static_cast<Choice>(i)).name);
}

FootballerLook MVSceneController::Look() const {
    FootballerLook look;
    look.footballerID = Chosen(Choice::Head).number;
    look.bodyType = static_cast<BodyType>(Chosen(Choice::Body).number);
    look.uniformID = Chosen(Choice::Uniform).number;
    look.logoID = Chosen(Choice::Logo).number;
    look.equipmentID = Chosen(Choice::Equipment).number;
    return look;
}

// Only what was asked for last is shown.
void MVSceneController::Show() {
    loading.Stop();
    loading = StartRoutine(LoadFootballer());
    for (std::size_t i = 0; i < Labels.size(); ++i) Labels[i]->SetText(Chosen(static_cast<Choice>(i)).name);
}

engine::Routine MVSceneController::LoadFootballer() {
    Figures->AllDeleteIfExist();
    co_await Figures->Load(Look(), {.rotation = {0, 180, 0}});
    ApplyAnimation();
}

void MVSceneController::ApplyAnimation() {
    for (const auto& model : Figures->ModelControllerList()) {
        model->SetAnimation(Chosen(Choice::Animation).name);
        model->SelfAnimator()->TimeScale = isPlaying ? 1 : 0;
    }
}

void MVSceneController::ToggleAnimation() {
    isPlaying = !isPlaying;
    FrameSlider->Object()->SetActive(!isPlaying);
    ApplyAnimation();
}

void MVSceneController::ScratchAnimation() {
    if (isPlaying) return;
    for (const auto& model : Figures->ModelControllerList()) {
        model->SelfAnimator()->Stop();
        model->SetAnimation(Chosen(Choice::Animation).name);
        model->SelfAnimator()->TimeScale = 1;
        model->SelfAnimator()->Advance(FrameSlider->Value);
        model->SelfAnimator()->TimeScale = 0;
    }
}

void MVSceneController::ToggleBallDisplay() { Ball->SetActive(!Ball->ActiveSelf()); }

// The stress test: rows of four, one after the other behind the last.
void MVSceneController::OnGenerate() {
    if (!loading.IsRunning()) loading = StartRoutine(AddFootballers(batch));
}

engine::Routine MVSceneController::AddFootballers(int count) {
    const auto& heads = lists[static_cast<std::size_t>(Choice::Head)];
    FootballerLook look = Look();
    for (int i = 0; i < count; ++i) {
        // Counted anew for each figure, so a further batch goes on behind the figures that are
        // already there.
        const int slot = static_cast<int>(Figures->ModelControllerList().size());
        // Each batch begins with the first head again, and starts over if there are fewer heads
        // than figures.
        look.footballerID = heads[static_cast<std::size_t>(i) % heads.size()].number;
        // The divisions are whole: slot 5 is the second place in the second row, x = 1 * 1.4 - 2 =
        // -0.6 and z = 1 * 0.5 - 1 = -0.5.
        glm::vec3 place(slot % 4 * 1.4f - 2, 0, slot / 4 * 0.5f - 1);
        co_await Figures->Load(look, {.position = place, .rotation = {0, 180, 0}});
        Message->SetText("ModelNum:" + std::to_string(slot + 1));
    }
    ApplyAnimation();
}

void MVSceneController::OnDelete() {
    if (loading.IsRunning()) return;
    Figures->AllDeleteIfExist();
    Message->SetText("ModelNum:0");
}

// Icons, each named after its head.

void MVSceneController::Capture() {
    const std::size_t head = places[static_cast<std::size_t>(Choice::Head)];
    if (!loading.IsRunning()) loading = StartRoutine(CaptureHeads(head, head));
}

void MVSceneController::AllCapture() {
    if (!loading.IsRunning())
        loading = StartRoutine(CaptureHeads(0, lists[static_cast<std::size_t>(Choice::Head)].size() - 1));
}

engine::Routine MVSceneController::CaptureHeads(std::size_t from, std::size_t to) {
    const std::string folder = SaveDataUtility::GetSaveBasePath() + "icons/";
    auto& head = places[static_cast<std::size_t>(Choice::Head)];
    const std::size_t before = head;
    // The loop counts in the chosen place itself, because LoadFootballer and the file name both
    // read the head from there.
    for (head = from; head <= to; ++head) {
        co_await LoadFootballer();
        // LoadFootballer has just set the animation going unless it is paused. Without this, the
        // pose would move on during the two frames below.
        for (const auto& model : Figures->ModelControllerList()) model->SelfAnimator()->TimeScale = 0;
        co_await engine::Frames(2);
        // The picture is taken from the screen, so the controls have to be gone while it is drawn.
        Controls->SetActive(false);
        const std::string file = folder + "head_" + Chosen(Choice::Head).name + ".png";
        const bool isSaved = MVCaptureController::Capture(*Eye, file);
        Controls->SetActive(true);
        Message->SetText((isSaved ? "" : "can't write ") + file);
        if (!isSaved) break;
    }
    head = before;
    // After a single head, the right figure is still there. After several, the last one captured
    // has to give way to the chosen one.
    if (from != to) co_await LoadFootballer();
    // Undoes the time scale of 0 set for the picture, unless the viewer is paused.
    ApplyAnimation();
}

REGISTER_COMPONENT(MVSceneController)

}  // namespace game
