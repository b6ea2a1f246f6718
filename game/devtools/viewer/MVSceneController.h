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

// The model viewer. It displays any footballer with any kit, body, animation and camera, and renders the
// icons of the heads. A second mode is a stress test, in which footballers are added until the device reaches
// its limit.
class MVSceneController : public SceneBase {
public:
    using BodyType = game::BodyType;
    enum class UniformTextureType { Uniform = 1, Logo, Equipment };

    engine::Routine OnStart() override;

    void SwitchModelMode();  // switches to the selected mode

    void LoadPrevOrNextFootballer(bool isNext);
    void LoadFootballer();  // uses the entered number and the selected kit and body
    void LoadPrevUniform(UniformTextureType type) { LoadUniform(type, KitOf(type).index - 1); }
    void LoadNextUniform(UniformTextureType type) { LoadUniform(type, KitOf(type).index + 1); }
    void LoadUniformDisplay(UniformTextureType type);  // selects the entered ID or the next existing one

    void Capture();  // saves an icon of the current view
    void AllCapture();
    void RangeCapture();

    void LoadFootballerForGenerateButton();
    void DeleteAllFootballertForTestMode();

    // Returns `count` heads. After the end of the list, it continues from the beginning.
    static std::vector<int> HeadsFrom(const std::vector<int>& list, std::size_t count);

private:
    struct Kit {
        engine::Ptr<engine::TextInput> field;
        std::vector<int> ids;
        int index = 0;
        int Id() const { return ids[static_cast<std::size_t>(index)]; }
        void Choose(std::ptrdiff_t wanted);  // index; clamped to the list
    };
    using Icons = std::map<std::string, std::size_t>;  // file name to index in AllHeadList
    void FillLists();
    Kit& KitOf(UniformTextureType type) { return kits[static_cast<std::size_t>(type) - 1]; }
    void LoadUniform(UniformTextureType type, std::ptrdiff_t index);
    void Begin(engine::Routine work);  // stops the previous routine first
    FootballerAppearance Look();
    engine::Routine StartLoadFootBaller();
    engine::Routine StartLoadForGenerate();
    std::string IconName(std::size_t index) const;
    engine::Routine SaveIcons(Icons icons, bool loadsEach);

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

    std::vector<int> AllHeadList;  // one card ID per head
    std::size_t CurrentFootballerListID = 0;
    std::array<Kit, 3> kits;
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
