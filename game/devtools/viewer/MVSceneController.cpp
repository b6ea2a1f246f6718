/*
 * Connects the controls of the model viewer to the components that load, film and capture
 * footballers. OnStart fills the head and texture lists first, because the selections are indices
 * into them. Loading in viewer mode, the stress test and saving icons share one routine handle.
 * Selecting a footballer or saving several icons replaces the running routine, while generating,
 * deleting and capturing the current view are ignored until it has ended. StartLoadFootBaller
 * turns the current selection into a model, and SaveIcons reuses it for each icon.
 */
#include "game/devtools/viewer/MVSceneController.h"

#include <algorithm>
#include <filesystem>
#include <set>

#include "engine/core/Register.h"
#include "game/assets/AssetBundleManager.h"
#include "game/core/Format.h"
#include "game/core/ParseNumber.h"
#include "game/masterdata/equipment/MasterEquipmentDatabase.h"
#include "game/masterdata/equipment/UniformDatabase.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/models/FootballerAssets.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/Loading.h"

namespace game {

engine::Routine MVSceneController::OnStart() {
    constexpr bool backgroundVisible = false, footerVisible = false;
    CommonHeaderController::Instance()->SetupHeaderInvisibleAndBackground(backgroundVisible, nullptr,
                                                                          footerVisible);
    FillHeadList();
    FillTextureSelectors();

    CameraManager->InitCameras();
    std::vector<std::string> cameras;
    for (const auto& camera : CameraManager->CameraList()) cameras.push_back(camera->Object()->name);
    ViewerMode->UpdateCameraSelectionPanel(
        cameras, {this, [this](int index) { CameraManager->SetCurrentCamera(index); }});
    ViewerMode->UpdateAnimationSelectionPanel(AnimationList->FootballerAnimationList());

    co_await SceneBase::OnStart();
}

// Lists the first card of each footballer, followed by the default head.
void MVSceneController::FillHeadList() {
    for (const auto& card : FootballerDatabase::GetAll()) {
        // The last digit tells the cards of a footballer apart: 1231 is listed, 1232 is not.
        const bool isFirstCard = card.Id % 10 == 1;
        // The default head is excluded here because it is appended below, so it appears once, at
        // the end.
        if (isFirstCard && card.Id < FootballerAssets::DefaultFootballerID) AllHeadList.push_back(card.Id);
    }
    AllHeadList.push_back(FootballerAssets::DefaultFootballerID);
}

// Finds the IDs of all kit textures in the master tables, and selects the first one of each type.
void MVSceneController::FillTextureSelectors() {
    // The sets sort the IDs and drop duplicates. Starting with 1 ensures that no list is empty,
    // which Choose relies on when it clamps the index.
    std::set<int> uniforms{1}, logos{1}, equipments{1};
    for (const auto& kit : UniformDatabase::GetAll()) {
        uniforms.insert({kit.Texture1, kit.Texture2, kit.GkTexture1, kit.GkTexture2});
        logos.insert({kit.ChestLogo1, kit.ChestLogo2});
    }
    for (const auto& equipment : MasterEquipmentDatabase::GetAll()) equipments.insert(equipment.Texture);

    SelectorFor(UniformTextureType::Uniform).ids.assign(uniforms.begin(), uniforms.end());
    SelectorFor(UniformTextureType::Logo).ids.assign(logos.begin(), logos.end());
    SelectorFor(UniformTextureType::Equipment).ids.assign(equipments.begin(), equipments.end());
    for (std::size_t i = 0; i < selectors.size(); ++i) {
        // KitFields must have an entry for each selector, in the order of UniformTextureType.
        selectors[i].field = KitFields[i];
        selectors[i].Choose(0);
    }
}

// Hides the buttons for the modes while footballers are being loaded, so that the mode can't change.
void MVSceneController::OnFrame() { ModelModeToggles->Object()->SetActive(!loading.IsRunning()); }

void MVSceneController::SwitchModelMode() {
    const bool isViewer = ModelModeToggles->GetActive() == 0;
    ViewerMode->Object()->SetActive(isViewer);
    StressTestMode->Object()->SetActive(!isViewer);

    // The routine has to stop before the models are deleted, or it could add another one
    // afterwards.
    loading.Stop();
    ModelController->AllDeleteIfExist();
    ViewerMode->Init();
    if (isViewer) return;

    // The stress test begins with the first camera. It has no buttons for the ball and the animation.
    CameraManager->SetCurrentCamera(0);
    // The toggle flips the state, so calling it without this check would show a hidden ball.
    if (BallController->IsShown()) BallController->ToggleBallDisplay();
    ViewerMode->SetPlaying(true);
}

// Viewer mode: displays a single footballer. Selecting another one cancels any loading in progress.

void MVSceneController::LoadPrevOrNextFootballer(bool isNext) {
    const std::size_t count = AllHeadList.size();
    // With 5 heads, going back from index 0 gives (0 + 4) % 5 = 4, the last head. The index is
    // unsigned, so subtracting 1 from 0 would not give -1.
    const std::size_t step = isNext ? 1 : count - 1;  // going forward by count - 1 means going back by one
    // The number field is filled by the first load. While it is empty, both directions select the
    // first head.
    const bool isAnyLoaded = !FootballerNumber->GetValue().empty();
    CurrentFootballerListID = isAnyLoaded ? (CurrentFootballerListID + step) % count : 0;
    StartLoading(StartLoadFootBaller());
}

void MVSceneController::LoadFootballer() {
    const auto number = ParseNumber<std::size_t>(FootballerNumber->GetValue());
    // Input that isn't a number clears the field and leaves the displayed footballer alone.
    if (!number) {
        FootballerNumber->SetValue("");
        return;
    }

    // A number outside the list selects the first head: with 50 heads, both 0 and 51 lead to index
    // 0.
    const bool exists = *number >= 1 && *number <= AllHeadList.size();
    CurrentFootballerListID = exists ? *number - 1 : 0;
    StartLoading(StartLoadFootBaller());
}

void MVSceneController::LoadUniformDisplay(UniformTextureType type) {
    const auto enteredIndex = ParseNumber<int>(SelectorFor(type).field->GetValue());
    if (enteredIndex) SelectTexture(type, *enteredIndex);
}

void MVSceneController::SelectTexture(UniformTextureType type, std::ptrdiff_t index) {
    SelectorFor(type).Choose(index);
    // Reads the number field again, so the same footballer returns with the new texture. If the
    // field is empty, the texture is selected but nothing is loaded.
    LoadFootballer();
}

void MVSceneController::TextureSelector::Choose(std::ptrdiff_t newIndex) {
    // The index stops at the ends instead of wrapping around. With 12 textures, -1 becomes 0 and
    // 12 becomes 11. The signed type is needed for the step below 0.
    index = static_cast<int>(std::clamp(newIndex, std::ptrdiff_t{0}, std::ssize(ids) - 1));
    field->SetValue(std::to_string(Id()));
}

void MVSceneController::StartLoading(engine::Routine work) {
    // Stopping the old routine first keeps it from adding its model next to the new one.
    loading.Stop();
    loading = StartRoutine(std::move(work));
}

FootballerAppearance MVSceneController::SelectedAppearance() {
    // The toggles must be in the same order as the entries of Bodies.
    const BodyType body = StressTestModeController::Bodies[BodyTypeToggles->GetActive()];
    FootballerAppearance look;
    look.footballerID = AllHeadList[CurrentFootballerListID];
    look.bodyType = FootballerAppearance::BodyFor(body == BodyType::GK, CaptainToggle->IsOn, body);
    look.uniformID = SelectorFor(UniformTextureType::Uniform).Id();
    look.logoID = SelectorFor(UniformTextureType::Logo).Id();
    look.equipmentID = SelectorFor(UniformTextureType::Equipment).Id();
    // Comes last, so that it is applied on top of the selected textures.
    UniformTest->ApplyTo(look);
    return look;
}

engine::Routine MVSceneController::StartLoadFootBaller() {
    // The selection is read before the first wait, so changing a toggle during loading doesn't
    // affect this model.
    const FootballerAppearance look = SelectedAppearance();
    const std::vector<int> heads{look.footballerID};
    // Displayed numbers start at 1, indices at 0. LoadFootballer reads this field when a texture
    // changes, so it must match the current index.
    FootballerNumber->SetValue(std::to_string(CurrentFootballerListID + 1));
    ViewerMode->SetFootBallerInfos(look);

    ModelController->AllDeleteIfExist();
    co_await ModelController->LoadForModelViewer(ModelViewerMode::ViewerMode, heads, look);
    // The animation can start only now that the model has been loaded.
    ViewerMode->StartAnimation();
}

// The stress test, which adds footballers until the device slows down

void MVSceneController::LoadFootballerForGenerateButton() {
    // Pressing the button again during loading is ignored, so the batch in progress is completed.
    if (!loading.IsRunning()) loading = StartRoutine(StartLoadForGenerate());
}

engine::Routine MVSceneController::StartLoadForGenerate() {
    FootballerAppearance look;
    look.bodyType = StressTestMode->GetBodyType();
    // Each batch starts again with the first head in the list.
    const std::vector<int> heads = RepeatHeads(AllHeadList, StressTestMode->ModelGenerateNum());
    co_await ModelController->LoadForModelViewer(ModelViewerMode::StressTestMode, heads, look);
}

void MVSceneController::DeleteAllFootballertForTestMode() {
    // Deleting during a batch would leave the routine adding footballers to the emptied scene.
    if (!loading.IsRunning()) ModelController->AllDeleteIfExist();
}

std::vector<int> MVSceneController::RepeatHeads(const std::vector<int>& list, std::size_t count) {
    std::vector<int> heads;
    // A list of 3 and a count of 5 give the indices 0, 1, 2, 0, 1. The list must not be empty
    // unless the count is 0.
    for (std::size_t i = 0; i < count; ++i) heads.push_back(list[i % list.size()]);
    return heads;
}

// The following functions render icons, using the selected camera.

void MVSceneController::Capture() {
    // Without a loaded footballer there is nothing to capture.
    if (loading.IsRunning() || ModelController->ModelControllerList().empty()) return;
    const Icons icons{{IconName(CurrentFootballerListID), CurrentFootballerListID}};
    constexpr bool loadsEach = false;
    loading = StartRoutine(SaveIcons(icons, loadsEach));
}

// Saves icons of all heads whose models have been downloaded. The icons have the same file names as the
// models.
void MVSceneController::AllCapture() {
    Icons icons;
    const std::filesystem::path folder = AssetBundleManager::Instance()->LoadPath + "common";
    for (std::size_t index = 0; index < AllHeadList.size(); ++index) {
        FootballerAppearance look;
        look.footballerID = AllHeadList[index];
        const std::filesystem::path head = FootballerAssets::PathsOf(look)[0];
        // Checks for the folder of the head model, not for the file itself.
        const bool isDownloaded = std::filesystem::exists(folder / head.parent_path());
        // If several heads share a file name, the first one in the list is kept.
        if (isDownloaded) icons.emplace(head.stem(), index);
    }

    constexpr bool loadsEach = true;
    StartLoading(SaveIcons(icons, loadsEach));
}

void MVSceneController::RangeCapture() {
    const auto from = ParseNumber<std::size_t>(RangeFrom->GetValue());
    const auto to = ParseNumber<std::size_t>(RangeTo->GetValue());
    if (!from || !to) return;

    Icons icons;
    for (std::size_t index = 0; index < AllHeadList.size(); ++index) {
        const std::size_t number = index + 1;
        // Both ends are included: 3 to 5 selects the indices 2, 3 and 4. If the first number is
        // larger than the second, nothing is selected, and SaveIcons reports 0 icons.
        if (number >= *from && number <= *to) icons.emplace(IconName(index), index);
    }
    constexpr bool loadsEach = true;
    StartLoading(SaveIcons(icons, loadsEach));
}

std::string MVSceneController::IconName(std::size_t index) const {
    return "head_" + std::to_string(AllHeadList[index]);
}

// Saves an icon for each entry in `icons`. If `loadsEach` is true, loads the footballer of each entry and
// captures the first frame of his animation. Otherwise, captures the footballer who is already displayed.
engine::Routine MVSceneController::SaveIcons(Icons icons, bool loadsEach) {
    const std::string folder = "Assets/OXU/AssetBundles/common/icon/footballer/";  // in the working directory
    // Pausing before the first load keeps each footballer at the start of his animation.
    if (loadsEach) ViewerMode->SetPlaying(false);

    // Assumes success. The first file that can't be written replaces this message and ends the
    // loop.
    std::string message = Format("Icons saved: {0}\n{1}", icons.size(), folder);
    LoadingScope loadingScope;
    for (const auto& [name, index] : icons) {
        if (loadsEach) {
            CurrentFootballerListID = index;
            // Awaited directly, because StartLoading would stop the routine in `loading`, which is
            // this one.
            co_await StartLoadFootBaller();
            co_await engine::Frames(2);  // wait for the mipmaps of the new textures
        }

        const std::string file = folder + name + ".png";
        const bool isSaved = CaptureController->Capture(*CameraManager->CurrentCamera(), file);
        if (!isSaved) {
            message = "Can't write " + file;
            break;
        }
    }

    // Released before the wait for the dialog, so that the loading state doesn't last until the
    // message is closed.
    loadingScope.Release();
    co_await CommonDialog::ShowMessage(message);
}

REGISTER_COMPONENT(MVSceneController)

}  // namespace game
