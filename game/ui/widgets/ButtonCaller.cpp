/*
 * Creates a button or toggle from the prefab for a ButtonType and fills in its label, sprite,
 * sound and handlers. OnCreatePrefab looks up the path in ButtonPrefabPath, or leaves the creation
 * to SimpleCaller for Non, and passes the instance through the three Setup methods. SetupButton
 * also records the button's image in the static AllButtonImages and adds RepeatedGurad to the
 * click event. A click therefore blocks the recorded images with a TouchBlock, which a routine on
 * the GameManager owns until the delay is over.
 */
#include "game/ui/widgets/ButtonCaller.h"

#include "engine/core/Register.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/ui/design/TextSetter.h"
#include "game/ui/screens/GameManager.h"
#include "game/ui/widgets/SelectableClickSound.h"

namespace game {

// The position in this list must equal the ButtonType value, so the null entries have to stay: the
// one at 9 keeps IconDirectButton at 10. Two types may share a prefab, as Label_Positive_M (1) and
// Tutorial_M (33) do.
const std::array<const char*, ButtonCaller::ButtonPrefabCount> ButtonCaller::ButtonPrefabPath = {
    "UI/Button/Prefabs/LabelPositiveButtonS",
    "UI/Button/Prefabs/LabelPositiveButtonM",
    "UI/Button/Prefabs/LabelPositiveButtonL",
    "UI/Button/Prefabs/LabelNormalButtonS",
    "UI/Button/Prefabs/LabelNormalButtonM",
    "UI/Button/Prefabs/LabelNormalButtonL",
    "UI/Button/Prefabs/LabelNegativeButtonS",
    "UI/Button/Prefabs/LabelNegativeButtonM",
    "UI/Button/Prefabs/LabelNegativeButtonL",
    nullptr,
    "UI/Button/Prefabs/IconDirectButton",  // ButtonType 10
    "UI/Button/Prefabs/IconDirectReversalButton",
    "UI/Button/Prefabs/IconButtonS",
    "UI/Button/Prefabs/IconButtonM",
    "UI/Button/Prefabs/IconButtonL",
    "UI/Button/Prefabs/IconReversalButtonS",
    "UI/Button/Prefabs/IconReversalButtonM",
    "UI/Button/Prefabs/IconReversalButtonL",
    nullptr,
    nullptr,
    "UI/Button/Prefabs/SwitchLeftButton",  // ButtonType 20
    "UI/Button/Prefabs/SwitchCenterButton",
    "UI/Button/Prefabs/SwitchRightButton",
    "UI/Button/Prefabs/SwitchLeftToggle",
    "UI/Button/Prefabs/SwitchCenterToggle",
    "UI/Button/Prefabs/SwitchRightToggle",
    nullptr,
    nullptr,
    nullptr,
    nullptr,
    "UI/Button/Prefabs/SortButton",  // ButtonType 30
    "UI/Button/Prefabs/HowToLoginGuestButton",
    "UI/Button/Prefabs/HowToLoginNormalButton",
    "UI/Button/Prefabs/LabelPositiveButtonM",
    "UI/Button/Prefabs/ShopBuyButton",
    "UI/Button/Prefabs/HomeIconButtonL",
    "UI/Button/Prefabs/MemberChangeInformationButton",
};

// Returns null for values outside the table, such as Non (-1), and for the unused entries inside
// it, so callers only need one check.
static const char* PathOf(ButtonCaller::ButtonType type) {
    int index = static_cast<int>(type);
    return index >= 0 && index < ButtonCaller::ButtonPrefabCount
               ? ButtonCaller::ButtonPrefabPath[static_cast<std::size_t>(index)]
               : nullptr;
}

void ButtonCaller::SetSourceText(std::string text) {
    SourceText = std::move(text);
    // At most one of SourceText and SourceTextID stays set by these setters. The last call wins.
    SourceTextID.clear();
}

void ButtonCaller::SetSourceTextID(std::string textID) {
    SourceTextID = std::move(textID);
    SourceText.clear();
}

ButtonCaller::ObjectPtr ButtonCaller::OnCreatePrefab() {
    const bool isStandard = Button != ButtonType::Non;
    // Only a prefab specified in SimpleCaller may be resized. Standard buttons keep the size of
    // their prefab.
    SetCanResize(!isStandard);
    ObjectPtr instance;
    if (!isStandard)
        instance = SimpleCaller::OnCreatePrefab();
    else if (const char* path = PathOf(Button))
        instance = CreatePrefab(path);
    if (!instance) return nullptr;

    SetupCommon(instance, Button, Interactable, ClickSound, SourceText, SourceTextID, SourceImage);
    // Both calls are made for every type, because each returns at once if the instance lacks its
    // control. The prefab, not the ButtonType, decides which one takes effect.
    SetupButton(instance, Button, OnClick);
    SetupToggle(instance, Button, IsOn, Group, OnValueChanged);
    return instance;
}

ButtonCaller::ObjectPtr ButtonCaller::DirectCreatePrefab(ButtonType buttonType) {
    const char* path = PathOf(buttonType);
    return path ? engine::Instantiate(path) : nullptr;
}

// Sets up what buttons and toggles have in common, including the label, which is the last child of the
// prefab.
void ButtonCaller::SetupCommon(const ObjectPtr& instance, ButtonType buttonType, bool interactable,
                               UISoundType clickSound, const std::string& sourceText,
                               const std::string& sourceTextID, const engine::SpriteRef& sourceImage) {
    auto setImageOf = [&](const ObjectPtr& object) {
        auto image = object->Get<engine::Image>();
        // Without a source sprite, the image from the prefab stays as it is.
        if (!image || !sourceImage) return;
        image->SetSprite(sourceImage);
        image->SetNativeSize();
    };

    if (auto control = instance->Get<engine::Selectable>()) control->SetInteractable(interactable);
    if (auto sound = instance->Get<SelectableClickSound>()) sound->SetSound(clickSound);
    if (!instance->Children().empty()) {
        const ObjectPtr& label = instance->Children().back();
        if (auto text = label->Get<engine::Text>()) text->SetText(sourceText);
        if (auto setter = label->Get<TextSetter>()) setter->SetTextID(sourceTextID);
        setImageOf(label);
    }
    // This type has no label to carry the sprite, so the image on the root object receives it.
    if (buttonType == ButtonType::Icon_Direct) setImageOf(instance);
}

void ButtonCaller::SetupButton(const ObjectPtr& instance, ButtonType, ClickEvent onClick) {
    auto button = instance->Get<engine::Button>();
    if (!button) return;
    // Only instances with a Button get here, so toggles are neither recorded nor blocked by
    // RepeatedGurad.
    if (auto image = instance->Get<engine::Image>()) AllButtonImages.push_back(image);
    // The guard is added here and not by the caller, so widgets that call SetupButton directly get
    // it too.
    onClick.Add(&ButtonCaller::RepeatedGurad);
    button->OnClick = std::move(onClick);
}

void ButtonCaller::SetupToggle(const ObjectPtr& instance, ButtonType, bool isOn,
                               const engine::Ptr<engine::ToggleGroup>& group, ToggleEvent onValueChanged) {
    auto toggle = instance->Get<engine::Toggle>();
    if (!toggle) return;
    // Sets the initial state before the handler is attached, so creating the toggle isn't reported
    // as a change by the user.
    toggle->SetSilently(isOn);
    toggle->SetGroup(group);
    toggle->OnValueChanged = std::move(onValueChanged);
}

namespace {

// Makes buttons ignore touches while this object exists. Don't add buttons that already ignore touches,
// because the destructor makes all of them accept touches.
class TouchBlock {
public:
    TouchBlock() { ButtonCaller::IsRepeatedGuradBusy = true; }
    TouchBlock(const TouchBlock&) = delete;
    // Also runs if the routine is destroyed before its delay ends, because the coroutine owns the
    // block. The buttons can't stay blocked for longer than the routine exists.
    ~TouchBlock() {
        for (const auto& image : images)
            if (image) image->SetTouchable(true);
        ButtonCaller::IsRepeatedGuradBusy = false;
    }

    void Add(const engine::Ptr<engine::Image>& image) {
        image->SetTouchable(false);
        images.push_back(image);
    }

private:
    std::vector<engine::Ptr<engine::Image>> images;
};

// Ends the touch block after a delay. Uses unscaled time, because buttons must also work while a tutorial
// dialog pauses the match.
engine::Routine UnblockAfter(float seconds, std::unique_ptr<TouchBlock> touchBlock) {
    co_await engine::UnscaledSeconds(seconds);
    // Ends the block at this point instead of relying on when the finished coroutine is destroyed.
    touchBlock.reset();
}

}  // namespace

// Makes all standard buttons ignore touches for a moment, so a double tap only counts once.
void ButtonCaller::RepeatedGurad() {
    // Drops the images of destroyed buttons. This must come first, because the loop below uses
    // each image without a null check.
    std::erase_if(AllButtonImages, [](const auto& image) { return !image; });
    auto touchBlock = std::make_unique<TouchBlock>();
    // Skips images that are already untouchable. Those blocked by an earlier press are restored by
    // that press's own TouchBlock, and those disabled for another reason stay disabled afterwards.
    for (const auto& image : AllButtonImages)
        if (image->GetTouchable()) touchBlock->Add(image);

    // Run the routine on the GameManager, which survives scene changes. On an object of the current scene, a
    // scene change would stop the routine and make the buttons touchable too early.
    const auto& game = GameManager::Instance();
    game->StartRoutine(UnblockAfter(RepeatedGuradTime, std::move(touchBlock)));
}

REGISTER_COMPONENT(ButtonCaller)

}  // namespace game
