#pragma once
#include <array>
#include <map>

#include "game/devtools/viewer/MVBallController.h"
#include "game/devtools/viewer/MVCameraManager.h"
#include "game/devtools/viewer/MVCaptureController.h"
#include "game/devtools/viewer/MVUniformTestClass.h"
#include "game/devtools/viewer/ModelViwerAnimationList.h"
#include "game/devtools/viewer/StressTestModeController.h"
#include "game/devtools/viewer/ViewerModeController.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

// The model viewer screen. In viewer mode, it displays any footballer with any kit, body, animation and
// camera, and renders icons of the heads. In stress test mode, developers add footballers until the device
// reaches its limit.
class MVSceneController : public SceneBase {
public:
    using BodyType = game::BodyType;
    enum class UniformTextureType { Uniform = 1, Logo, Equipment };

    engine::Routine OnStart() override;
    void OnFrame() override;

    void SwitchModelMode();  // switches to the mode selected in ModelModeToggles

    void LoadPrevOrNextFootballer(bool isNext);
    // Loads the footballer with the entered number, and the selected kit and body. Number 1 is the first
    // footballer in AllHeadList.
    void LoadFootballer();
    void LoadPrevUniform(UniformTextureType type) { SelectTexture(type, SelectorFor(type).index - 1); }
    void LoadNextUniform(UniformTextureType type) { SelectTexture(type, SelectorFor(type).index + 1); }
    // Selects a texture by its index in the list of textures, which was entered. Then displays its ID.
    void LoadUniformDisplay(UniformTextureType type);

    void Capture();       // saves an icon of the current view
    void AllCapture();    // saves icons of all downloaded heads
    void RangeCapture();  // saves icons of the heads with the numbers RangeFrom to RangeTo

    void LoadFootballerForGenerateButton();  // adds footballers to the stress test
    void DeleteAllFootballertForTestMode();

    // Returns the first `count` elements of `list`, repeating the list if it is too short.
    static std::vector<int> RepeatHeads(const std::vector<int>& list, std::size_t count);

private:
    // Selects one of the available kit textures of one type: shirt, logo or equipment.
    struct TextureSelector {
        engine::Ptr<engine::TextInput> field;  // displays the ID of the selected texture
        std::vector<int> ids;
        int index = 0;
        int Id() const { return ids[static_cast<std::size_t>(index)]; }
        void Choose(std::ptrdiff_t newIndex);  // selects ids[newIndex]; clamps the index to the valid range
    };
    using Icons = std::map<std::string, std::size_t>;  // maps file names to indices into AllHeadList
    void FillHeadList();
    void FillTextureSelectors();
    TextureSelector& SelectorFor(UniformTextureType type) {
        return selectors[static_cast<std::size_t>(type) - 1];
    }
    void SelectTexture(UniformTextureType type, std::ptrdiff_t index);  // also reloads the footballer
    void StartLoading(engine::Routine work);  // cancels the previous loading routine first
    FootballerAppearance SelectedAppearance();
    engine::Routine StartLoadFootBaller();   // replaces the footballer in viewer mode
    engine::Routine StartLoadForGenerate();  // adds footballers to the stress test
    std::string IconName(std::size_t index) const;
    engine::Routine SaveIcons(Icons icons, bool loadsEach);

    // The control panels of the two modes
    engine::Ptr<ViewerModeController> ViewerMode;
    engine::Ptr<StressTestModeController> StressTestMode;
    engine::Ptr<MVCameraManager> CameraManager;
    engine::Ptr<MVModelController> ModelController;
    engine::Ptr<MVBallController> BallController;
    engine::Ptr<MVCaptureController> CaptureController;
    engine::Ptr<MVUniformTestClass> UniformTest;
    engine::Ptr<ModelViwerAnimationList> AnimationList;
    engine::Ptr<SwitchSet> ModelModeToggles, BodyTypeToggles;
    engine::Ptr<engine::Toggle> CaptainToggle;
    engine::Ptr<engine::TextInput> FootballerNumber, RangeFrom, RangeTo;
    std::vector<engine::Ptr<engine::TextInput>> KitFields;

    std::vector<int> AllHeadList;  // for each 3D head model, the ID of a footballer card that uses it
    std::size_t CurrentFootballerListID = 0;  // index of the selected head in AllHeadList
    std::array<TextureSelector, 3> selectors;
    engine::RoutineHandle loading;

    BOOST_DESCRIBE_NESTED_ENUM(UniformTextureType, Uniform, Logo, Equipment)
    BOOST_DESCRIBE_CLASS(MVSceneController, (SceneBase),
                         (SwitchModelMode, LoadPrevOrNextFootballer, LoadFootballer, LoadPrevUniform,
                          LoadNextUniform, LoadUniformDisplay, Capture, AllCapture, RangeCapture,
                          LoadFootballerForGenerateButton, DeleteAllFootballertForTestMode),
                         (),
                         (ViewerMode, StressTestMode, CameraManager, ModelController, BallController,
                          CaptureController, UniformTest, AnimationList, ModelModeToggles, BodyTypeToggles,
                          CaptainToggle, FootballerNumber, RangeFrom, RangeTo, KitFields))
};

}  // namespace game
