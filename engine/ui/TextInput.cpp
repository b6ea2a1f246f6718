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

constexpr int defaultLimit = 100;

bool IsCodePointStart(char c) { return (static_cast<unsigned char>(c) & 0xC0) != 0x80; }

std::size_t NextCodePoint(const std::string& text, std::size_t at) {
    if (at < text.size()) ++at;
    while (at < text.size() && !IsCodePointStart(text[at])) ++at;
    return at;
}

TextLayout LayOutLike(const Text& text, const std::string& line) {
    return TextLayout(line, {text.GetFont(), text.GetSize(), 1, false});
}

// Returns how many leading bytes must be hidden to fit the text before the caret into maxWidth.
std::size_t BytesToHide(const TextLayout& layout, std::size_t caret, float maxWidth) {
    const auto& glyphs = layout.Glyphs();
    std::size_t from = glyphs.size();
    while (from > 0 && glyphs[from - 1].at >= caret) --from;
    for (float width = 0; from > 0; --from) {
        width += glyphs[from - 1].glyph.advance * layout.Size();
        if (width > maxWidth) break;
    }
    return from == 0 ? 0 : from == glyphs.size() ? caret : glyphs[from].at;
}

// Returns how many leading bytes of the text fit into this width, or npos if all of them fit.
std::size_t BytesThatFit(const TextLayout& layout, float width) {
    for (const auto& positioned : layout.Glyphs())
        if ((width -= positioned.glyph.advance * layout.Size()) < 0) return positioned.at;
    return std::string::npos;
}

int CountCodePoints(const std::string& text) {
    return static_cast<int>(std::count_if(text.begin(), text.end(), IsCodePointStart));
}

}  // namespace

void TextInput::SetValue(std::string value) {
    std::size_t end = value.size();
    Change(std::move(value), end);
}

void TextInput::Change(std::string value, std::size_t newCaret) {
    bool hasChanged = value != Value;
    Value = std::move(value);
    caret = std::min(newCaret, Value.size());
    Show();
    if (hasChanged) OnValueChanged(Value);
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
    if (IsInteractable()) BeginTyping(CaretNear(event.position));
}

void TextInput::OnDeselect() {
    Selectable::OnDeselect();
    EndTyping();
}

void TextInput::BeginTyping(std::size_t at) {
    isTyping = true;
    isAllSelected = ReadOnly;
    caret = at;
    blinkTime = 0;
    if (!ReadOnly) Window::SetTextInput(true);
    Show();
}

void TextInput::EndTyping() {
    if (!isTyping) return;
    isTyping = isAllSelected = false;
    if (!ReadOnly) Window::SetTextInput(false);
    Show();
    OnEndEdit(Value);
}

void TextInput::OnFrame() {
    Selectable::OnFrame();
    if (!isTyping) return;
    // Keeps the IME window next to the text field, which may move, for example when the window is resized.
    if (!ReadOnly)
        Window::SetTextInputPosition(Canvas::WorldToScreen(Object(), transform().WorldCorners()[0]));
    blinkTime += Time::UnscaledDelta();
    HandleKeys();
    if (isTyping && !Input::TypedText().empty()) Insert(Input::TypedText());
    if (isTyping && (caret != lastCaret || VisibleWidth() != lastWidth)) Show();
    if (Caret) Caret->SetActive(isTyping && !ReadOnly && std::fmod(blinkTime, 1.0f) < 0.5f);
}

void TextInput::HandleKeys() {
    for (Key key : std::vector(Input::Keys())) {
        blinkTime = 0;
        switch (key) {
            case Key::Left:
            case Key::Right:
                caret = (key == Key::Right) == HasRightToLeftText(Value)
                            ? PreviousGraphemeBoundary(Value, caret)
                            : NextGraphemeBoundary(Value, caret);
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
                if (ContentType == Kind::Password) continue;
                TheDevice().clipboard->SetText(Value);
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
                Next->BeginTyping(Next->Value.size());
                return;
            case Key::Backspace:
            case Key::Delete: {
                if (isAllSelected) {
                    Insert("");
                    break;
                }
                if (ReadOnly) break;
                std::size_t from = key == Key::Backspace ? PreviousGraphemeBoundary(Value, caret) : caret;
                std::size_t to = key == Key::Backspace ? caret : NextGraphemeBoundary(Value, caret);
                Change(Value.substr(0, from) + Value.substr(to), from);
                break;
            }
            default:
                continue;
        }
        isAllSelected = false;
    }
}

// Inserts text at the caret, or replaces the whole value if it is selected. Characters that the field doesn't
// accept, or that exceed its limit, are dropped.
void TextInput::Insert(const std::string& typed) {
    if (ReadOnly) return;
    std::string before = isAllSelected ? "" : Value.substr(0, caret);
    std::string after = isAllSelected ? "" : Value.substr(caret);
    int remaining = (Limit > 0 ? Limit : defaultLimit) - CountCodePoints(before + after);
    std::size_t graphemeEnd = 0;
    for (std::size_t at = 0; at < typed.size() && remaining > 0;) {
        if (at == graphemeEnd) {
            graphemeEnd = NextGraphemeBoundary(typed, at);
            // Don't cut emoji and accented letters that consist of several code points.
            if (CountCodePoints(typed.substr(at, graphemeEnd - at)) > remaining) break;
        }
        std::size_t next = NextCodePoint(typed, at);
        if (Accepts(next - at > 1 ? 0x80 : static_cast<unsigned char>(typed[at]))) {
            before += typed.substr(at, next - at);
            if (InCapitals && before.back() >= 'a' && before.back() <= 'z') before.back() += 'A' - 'a';
            --remaining;
        }
        at = next;
    }
    isAllSelected = false;
    Change(before + after, before.size());
}

bool TextInput::Accepts(unsigned character) const {
    if (character < 0x20 || character == 0x7F) return false;
    bool isDigit = character >= '0' && character <= '9';
    if (ContentType == Kind::Digits) return isDigit;
    if (ContentType == Kind::LettersAndDigits)
        return isDigit || (character < 0x80 && std::isalpha(static_cast<int>(character)));
    return true;
}

std::string TextInput::VisibleText() const {
    if (ContentType != Kind::Password) return Value;
    std::string dots;
    for (int i = CountCodePoints(Value); i > 0; --i) dots += "•";
    return dots;
}

std::size_t TextInput::ToVisibleOffset(std::size_t bytes) const {
    if (ContentType != Kind::Password) return bytes;
    return CountCodePoints(Value.substr(0, bytes)) * std::string_view("•").size();
}

std::size_t TextInput::CaretNear(glm::vec2 point) const {
    const auto local = ValueText ? Canvas::ScreenToRect(ValueText->Object(), point) : std::nullopt;
    if (!local) return caret;
    // Measures the text as it is displayed, because BestFit may have reduced the font size.
    const TextLayout layout = ValueText->Layout();
    std::size_t nearest = caret;
    float minDistance = std::numeric_limits<float>::max();
    for (std::size_t at = 0, next = 0;; at = next) {
        const std::size_t offset = ToVisibleOffset(at);
        const float x =
            ValueText->transform().RectMin().x + layout.CaretAt(offset - std::min(offset, hiddenBytes));
        if (offset >= hiddenBytes && std::abs(x - local->x) < minDistance) {
            nearest = at;
            minDistance = std::abs(x - local->x);
        }
        if ((next = NextGraphemeBoundary(Value, at)) == at) return nearest;
    }
}

float TextInput::VisibleWidth() const { return ValueText ? ValueText->transform().Size().x : 0; }

void TextInput::Show() {
    lastCaret = caret;
    lastWidth = VisibleWidth();
    if (Focus) Focus->SetActive(isTyping);
    if (Hint) Hint->SetEnabled(Value.empty() && !isTyping);
    if (Caret) Caret->SetActive(isTyping && !ReadOnly);
    if (!ValueText) return;
    std::string visible = VisibleText();
    if (!isTyping) {
        hiddenBytes = 0;
        return ValueText->SetText(visible);
    }
    const std::size_t end = ToVisibleOffset(caret);
    const TextLayout layout = LayOutLike(*ValueText, visible);
    // Scrolls the text only if the caret would otherwise be out of view, and leaves no empty space after the
    // end of the text.
    hiddenBytes = std::clamp(hiddenBytes, BytesToHide(layout, end, lastWidth),
                             std::min(end, BytesToHide(layout, visible.size(), lastWidth)));
    visible.erase(0, hiddenBytes);
    ValueText->SetText(visible.substr(0, BytesThatFit(LayOutLike(*ValueText, visible), lastWidth)));
    if (!Caret) return;
    const Transform& text = ValueText->transform();
    glm::vec3 position = Caret->transform.LocalPosition();
    position.x = text.LocalPosition().x + text.RectMin().x + ValueText->Layout().CaretAt(end - hiddenBytes);
    Caret->transform.SetLocalPosition(position);
}

REGISTER_COMPONENT(TextInput)

}  // namespace engine
