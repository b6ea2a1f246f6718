#include "engine/ui/TextInput.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/device/Device.h"
#include "engine/input/Input.h"
#include "engine/text/Shape.h"
#include "engine/ui/Canvas.h"
#include "engine/window/Window.h"

namespace engine {
namespace {

constexpr int usualLimit = 100;

bool IsLetterStart(char c) { return (static_cast<unsigned char>(c) & 0xC0) != 0x80; }

std::size_t LetterAfter(const std::string& text, std::size_t at) {
    if (at < text.size()) ++at;
    while (at < text.size() && !IsLetterStart(text[at])) ++at;
    return at;
}

TextLayout LayoutIn(const Text& text, const std::string& line) {
    return TextLayout(line, {text.GetFont(), text.GetSize(), 1, false});
}

// How many bytes make way, so that what stands before the caret is seen up to there.
std::size_t HiddenBefore(const TextLayout& layout, std::size_t caret, float room) {
    const auto& letters = layout.Letters();
    std::size_t from = letters.size();
    while (from > 0 && letters[from - 1].at >= caret) --from;
    for (float width = 0; from > 0; --from) {
        width += letters[from - 1].glyph.advance * layout.Size();
        if (width > room) break;
    }
    return from == 0 ? 0 : from == letters.size() ? caret : letters[from].at;
}

// How many bytes are seen at their size.
std::size_t WithRoom(const TextLayout& layout, float room) {
    for (const auto& letter : layout.Letters())
        if ((room -= letter.glyph.advance * layout.Size()) < 0) return letter.at;
    return std::string::npos;
}

int CountLetters(const std::string& text) {
    return static_cast<int>(std::count_if(text.begin(), text.end(), IsLetterStart));
}

}  // namespace

void TextInput::SetValue(std::string value) {
    std::size_t end = value.size();
    Change(std::move(value), end);
}

void TextInput::Change(std::string value, std::size_t newCaret) {
    bool isNew = value != Value;
    Value = std::move(value);
    caret = std::min(newCaret, Value.size());
    Show();
    if (isNew) OnValueChanged(Value);
}

void TextInput::OnEnabled() {
    Selectable::OnEnabled();
    Show();
}

void TextInput::OnDisabled() {
    EndTyping();
    Selectable::OnDisabled();
}

void TextInput::OnPointerClick(PointerEvent& event) {
    if (IsInteractable()) Begin(CaretNear(event.position));
}

void TextInput::OnDeselect() {
    Selectable::OnDeselect();
    EndTyping();
}

void TextInput::Begin(std::size_t at) {
    isTyping = true;
    isAllSelected = ReadOnly;
    caret = at;
    blink = 0;
    if (!ReadOnly) Window::SetTyping(true);
    Show();
}

void TextInput::EndTyping() {
    if (!isTyping) return;
    isTyping = isAllSelected = false;
    if (!ReadOnly) Window::SetTyping(false);
    Show();
    OnEndEdit(Value);
}

void TextInput::OnFrame() {
    Selectable::OnFrame();
    if (!isTyping) return;
    // The field moves with the window's size, and while a dialog comes in.
    if (!ReadOnly) Window::SetTypingPlace(Canvas::WorldToScreen(Object(), transform().WorldCorners()[0]));
    blink += Time::UnscaledDelta();
    TakeKeys();
    if (isTyping && !Input::Typed().empty()) Insert(Input::Typed());
    if (isTyping && (caret != shownCaret || Room() != shownRoom)) Show();
    if (Caret) Caret->SetActive(isTyping && !ReadOnly && std::fmod(blink, 1.0f) < 0.5f);
}

void TextInput::TakeKeys() {
    for (Key key : std::vector(Input::Keys())) {
        blink = 0;
        switch (key) {
            case Key::Left:
            case Key::Right:
                caret = (key == Key::Right) == ReadsLeftwards(Value) ? SignBefore(Value, caret)
                                                                     : SignAfter(Value, caret);
                break;
            case Key::Home:
                caret = 0;
                break;
            case Key::End:
                caret = Value.size();
                break;
            case Key::SelectAll:
                isAllSelected = true;
                continue;
            case Key::Copy:
            case Key::Cut:
                if (Takes != Kind::Password) TheDevice().clipboard->SetText(Value);
                if (key == Key::Cut) Insert("");
                continue;
            case Key::Paste:
                Insert(TheDevice().clipboard->Text());
                break;
            case Key::Enter:
                PointerSystem::Select(nullptr);
                return;
            case Key::Tab:
                if (!Next || !Next->IsInteractable()) continue;
                PointerSystem::Select(Next->Object());
                Next->Begin(Next->Value.size());
                return;
            case Key::Erase:
            case Key::EraseForward: {
                if (isAllSelected) {
                    Insert("");
                    break;
                }
                if (ReadOnly) break;
                std::size_t from = key == Key::Erase ? SignBefore(Value, caret) : caret;
                std::size_t to = key == Key::Erase ? caret : SignAfter(Value, caret);
                Change(Value.substr(0, from) + Value.substr(to), from);
                break;
            }
            default:
                continue;
        }
        isAllSelected = false;
    }
}

// Puts text at the caret, or in place of everything when that is selected; letters that the field doesn't
// take, or that go beyond its limit, are left out.
void TextInput::Insert(const std::string& typed) {
    if (ReadOnly) return;
    std::string before = isAllSelected ? "" : Value.substr(0, caret);
    std::string after = isAllSelected ? "" : Value.substr(caret);
    int room = (Limit > 0 ? Limit : usualLimit) - CountLetters(before + after);
    for (std::size_t at = 0; at < typed.size() && room > 0;) {
        std::size_t next = LetterAfter(typed, at);
        if (Accepts(next - at > 1 ? 0x80 : static_cast<unsigned char>(typed[at]))) {
            before += typed.substr(at, next - at);
            if (InCapitals && before.back() >= 'a' && before.back() <= 'z') before.back() += 'A' - 'a';
            --room;
        }
        at = next;
    }
    isAllSelected = false;
    Change(before + after, before.size());
}

bool TextInput::Accepts(unsigned letter) const {
    if (letter < 0x20 || letter == 0x7F) return false;
    bool isDigit = letter >= '0' && letter <= '9';
    if (Takes == Kind::Digits) return isDigit;
    if (Takes == Kind::LettersAndDigits)
        return isDigit || (letter < 0x80 && std::isalpha(static_cast<int>(letter)));
    return true;
}

std::string TextInput::Visible() const {
    if (Takes != Kind::Password) return Value;
    std::string dots;
    for (int i = CountLetters(Value); i > 0; --i) dots += "•";
    return dots;
}

std::size_t TextInput::ShownBytes(std::size_t bytes) const {
    if (Takes != Kind::Password) return bytes;
    return CountLetters(Value.substr(0, bytes)) * std::string_view("•").size();
}

std::size_t TextInput::CaretNear(glm::vec2 point) const {
    const auto place = Shown ? Canvas::ScreenToRect(Shown->Object(), point) : std::nullopt;
    if (!place) return caret;
    const TextLayout layout = Shown->Layout();  // a long text is smaller until it is touched
    std::size_t nearest = caret;
    float least = std::numeric_limits<float>::max();
    for (std::size_t at = 0, next = 0;; at = next) {
        const std::size_t shown = ShownBytes(at);
        const float x = Shown->transform().RectMin().x + layout.CaretAt(shown - std::min(shown, hidden));
        if (shown >= hidden && std::abs(x - place->x) < least) nearest = at, least = std::abs(x - place->x);
        if ((next = SignAfter(Value, at)) == at) return nearest;
    }
}

float TextInput::Room() const { return Shown ? Shown->transform().Size().x : 0; }

void TextInput::Show() {
    shownCaret = caret;
    shownRoom = Room();
    if (Focus) Focus->SetActive(isTyping);
    if (Hint) Hint->SetEnabled(Value.empty() && !isTyping);
    if (Caret) Caret->SetActive(isTyping && !ReadOnly);
    if (!Shown) return;
    std::string visible = Visible();
    if (!isTyping) {
        hidden = 0;
        return Shown->SetText(visible);
    }
    const std::size_t end = ShownBytes(caret);
    const TextLayout layout = LayoutIn(*Shown, visible);
    // What is seen stays in its place while the caret is there, but leaves no room behind the end.
    hidden = std::clamp(hidden, HiddenBefore(layout, end, shownRoom),
                        std::min(end, HiddenBefore(layout, visible.size(), shownRoom)));
    visible.erase(0, hidden);
    Shown->SetText(visible.substr(0, WithRoom(LayoutIn(*Shown, visible), shownRoom)));
    if (!Caret) return;
    const Transform& text = Shown->transform();
    glm::vec3 place = Caret->transform.LocalPosition();
    place.x = text.LocalPosition().x + text.RectMin().x + Shown->Layout().CaretAt(end - hidden);
    Caret->transform.SetLocalPosition(place);
}

REGISTER_COMPONENT(TextInput)

}  // namespace engine
