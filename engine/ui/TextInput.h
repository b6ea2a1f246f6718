#pragma once
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"

namespace engine {

// A single-line text field. Tapping the field starts editing; Enter or a touch elsewhere ends it. By default,
// the field accepts up to a hundred characters of any kind.
class TextInput : public Selectable, public PointerClickHandler {
public:
    enum class Kind { Any, Digits, LettersAndDigits, Password };

    Ptr<Text> ValueText;         // displays the value, or dots for a password
    Ptr<Graphic> Hint;           // visible while the field is empty and not being edited
    Ptr<SceneObject> Caret;      // text cursor: a thin image, sibling of ValueText
    Ptr<SceneObject> Selection;  // highlight behind the displayed text, visible while the value is selected
    Ptr<SceneObject> Focus;      // highlight of the field, visible while it is being edited
    int Limit = 0;               // maximum number of characters; 0 means 100
    Kind ContentType = Kind::Any;
    bool InCapitals = false;  // if true, entered letters from a to z are converted to upper case
    Ptr<TextInput> Next;      // the field that the Tab key selects; null for the last field
    bool ReadOnly = false;    // if true, the player can only select and copy the value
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
    void BeginTyping(std::size_t newCaret);
    void EndTyping();
    void HandleKeys();
    void Paste();
    std::size_t CaretBeside(bool toTheRight) const;  // one character to the right or left of the caret
    void MoveCaret(std::size_t newCaret);
    void Insert(const std::string& typed);
    // Deletes the bytes from `start` to `end`, or the whole value if it is selected.
    void Delete(std::size_t start, std::size_t end);
    void ChangeValue(std::string newValue, std::size_t newCaret);
    // Returns the typed characters that the field accepts, up to a maximum number.
    std::string AcceptedPart(const std::string& typed, int maxCodePoints) const;
    bool Accepts(const std::string& character) const;  // a single code point, encoded in UTF-8
    std::string VisibleText() const;                   // the value, or dots for a password
    // Converts a byte offset in the value to an offset in VisibleText, which differs for passwords.
    std::size_t ToVisibleOffset(std::size_t valueOffset) const;
    std::size_t CaretNear(glm::vec2 screenPoint) const;  // the caret position closest to a screen point
    void UpdateDisplay();
    void UpdateSelection();
    void ShowTextAroundCaret();
    void PlaceCaret(std::size_t offset);  // moves the caret image to this byte offset in the displayed text
    float VisibleWidth() const;

    std::string Value;
    bool isTyping = false;
    bool isAllSelected = false;
    std::size_t caret = 0;        // byte offset in the value
    std::size_t hiddenBytes = 0;  // bytes of VisibleText that are scrolled out of view on the left
    float blinkTime = 0;          // seconds since the caret started to blink
    // State when UpdateDisplay was last called.
    std::size_t lastCaret = 0;
    float lastWidth = 0;
    bool wasAllSelected = false;

    BOOST_DESCRIBE_NESTED_ENUM(Kind, Any, Digits, LettersAndDigits, Password)
    BOOST_DESCRIBE_CLASS(TextInput, (Selectable),
                         (ValueText, Hint, Caret, Selection, Focus, Limit, ContentType, InCapitals, Next,
                          ReadOnly, OnValueChanged, OnEndEdit),
                         (), (Value))
};

}  // namespace engine
