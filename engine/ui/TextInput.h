#pragma once
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"

namespace engine {

// A single-line text field. Tapping it starts editing; Enter or a touch elsewhere ends it. By default, it
// accepts up to a hundred characters of any kind.
class TextInput : public Selectable, public PointerClickHandler {
public:
    enum class Kind { Any, Digits, LettersAndDigits, Password };

    Ptr<Text> Shown;         // displays the value
    Ptr<Graphic> Hint;       // visible while the field is empty
    Ptr<SceneObject> Caret;  // a thin image, sibling of Shown
    Ptr<SceneObject> Focus;  // visible during editing
    int Limit = 0;           // maximum number of characters; 0: the default
    Kind Takes = Kind::Any;
    bool InCapitals = false;  // converts 'a' to 'z' to capitals
    Ptr<TextInput> Next;      // the next field for the Tab key; null in the last one
    bool ReadOnly = false;    // the player can only select and copy the value
    Event<std::string> OnValueChanged;
    Event<std::string> OnEndEdit;

    const std::string& GetValue() const { return Value; }
    void SetValue(std::string value);

    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    void OnPointerClick(PointerEvent& event) override;
    void OnDeselect() override;

private:
    void BeginTyping(std::size_t at);
    void EndTyping();
    void TakeKeys();
    void Insert(const std::string& typed);
    void Change(std::string value, std::size_t newCaret);
    bool Accepts(unsigned character) const;
    std::string Visible() const;                      // the displayed text: dots for a password
    std::size_t ShownBytes(std::size_t bytes) const;  // maps an offset in the value to the visible text
    std::size_t CaretNear(glm::vec2 point) const;     // the offset closest to a screen point
    void Show();
    float ShownWidth() const;

    std::string Value;
    bool isTyping = false;
    bool isAllSelected = false;
    std::size_t caret = 0;   // byte offset in the value
    std::size_t hidden = 0;  // bytes of the visible text that are scrolled off to the left
    float blink = 0;
    std::size_t lastCaret = 0;
    float lastWidth = 0;

    BOOST_DESCRIBE_NESTED_ENUM(Kind, Any, Digits, LettersAndDigits, Password)
    BOOST_DESCRIBE_CLASS(TextInput, (Selectable),
                         (Shown, Hint, Caret, Focus, Limit, Takes, InCapitals, Next, ReadOnly, OnValueChanged,
                          OnEndEdit),
                         (), (Value))
};

}  // namespace engine
