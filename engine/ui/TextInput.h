#pragma once
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"

namespace engine {

// A line of text that the player types. Touching it begins the typing; a touch elsewhere or Enter ends it. By
// default it takes a hundred letters of any kind.
class TextInput : public Selectable, public PointerClickHandler {
public:
    enum class Kind { Any, Digits, LettersAndDigits, Password };

    Ptr<Text> Shown;         // shows what was typed
    Ptr<Graphic> Hint;       // shows while there is nothing
    Ptr<SceneObject> Caret;  // a thin picture beside the text, in the same parent
    Ptr<SceneObject> Focus;  // is seen while the player types
    int Limit = 0;           // letters; 0 is the usual one
    Kind Takes = Kind::Any;
    bool InCapitals = false;  // small letters, a to z, count as capitals
    Ptr<TextInput> Next;      // where the Tab key leads: the last one of its group
    bool ReadOnly = false;    // can be selected and copied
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
    void Begin(std::size_t at);
    void EndTyping();
    void TakeKeys();
    void Insert(const std::string& typed);
    void Change(std::string value, std::size_t newCaret);
    bool Accepts(unsigned letter) const;
    std::string Visible() const;                      // dots for a password
    std::size_t ShownBytes(std::size_t bytes) const;  // as many of those are seen for so many of the value
    std::size_t CaretNear(glm::vec2 point) const;     // of the screen
    void Show();
    float Room() const;

    std::string Value;
    bool isTyping = false;
    bool isAllSelected = false;
    std::size_t caret = 0;   // bytes before it
    std::size_t hidden = 0;  // of the visible text, before what has room
    float blink = 0;
    std::size_t shownCaret = 0;
    float shownRoom = 0;

    BOOST_DESCRIBE_NESTED_ENUM(Kind, Any, Digits, LettersAndDigits, Password)
    BOOST_DESCRIBE_CLASS(TextInput, (Selectable),
                         (Shown, Hint, Caret, Focus, Limit, Takes, InCapitals, Next, ReadOnly, OnValueChanged,
                          OnEndEdit),
                         (), (Value))
};

}  // namespace engine
