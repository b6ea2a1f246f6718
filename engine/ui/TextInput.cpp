/*
 * Edits a line of UTF-8 text and shows the part of it around the caret. A click begins typing, and
 * deselecting or disabling the field ends it; in between, OnFrame handles pressed keys first and
 * typed text second. Edits go through ChangeValue, which stores value and caret, refreshes the
 * display and then reports a change. Caret moves and selection only set fields, and OnFrame finds
 * the difference from the state that UpdateDisplay recorded. Offsets are in bytes, but those in
 * the value and in the displayed text differ for passwords and scrolled text, so ToVisibleOffset
 * and hiddenBytes convert between them.
 */
#include "engine/ui/TextInput.h"

#include <algorithm>
#include <cctype>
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
constexpr std::string_view passwordDot = "•";

// Continuation bytes in UTF-8 have the top bits 10. In "é", encoded as C3 A9, C3 starts the code
// point and A9 doesn't.
bool IsCodePointStart(char c) { return (static_cast<unsigned char>(c) & 0xC0) != 0x80; }

std::size_t NextCodePoint(const std::string& text, std::size_t offset) {
    if (offset < text.size()) ++offset;
    while (offset < text.size() && !IsCodePointStart(text[offset])) ++offset;
    return offset;
}

// Lays out a single line of plain text with the font of a text element.
TextLayout LayOutLike(const Text& element, const std::string& line) {
    return TextLayout(line, {.font = element.GetFont(), .size = element.GetSize(), .isRichText = false});
}

// Returns how many leading bytes must be hidden to fit the text before the caret into maxWidth.
std::size_t BytesToHide(const TextLayout& layout, std::size_t caret, float maxWidth) {
    const std::vector<TextLayout::PositionedGlyph>& glyphs = layout.Glyphs();
    std::size_t firstVisibleByte = caret;
    float width = 0;
    // Walks back from the caret and adds up widths until one glyph too many. With five one-byte
    // glyphs of width 10, the caret at 5 and a maxWidth of 30, the glyphs at 4, 3 and 2 fit and
    // the one at 1 doesn't, so 2 bytes are hidden.
    for (auto positioned = glyphs.rbegin(); positioned != glyphs.rend(); ++positioned) {
        if (positioned->byteOffset >= caret) continue;
        width += positioned->glyph.advance * layout.FontSize();
        if (width > maxWidth) return firstVisibleByte;
        firstVisibleByte = positioned->byteOffset;
    }
    return 0;
}

// Returns how many leading bytes of the text fit into this width, or npos if all of them fit.
std::size_t BytesThatFit(const TextLayout& layout, float width) {
    float freeWidth = width;
    for (const TextLayout::PositionedGlyph& positioned : layout.Glyphs()) {
        freeWidth -= positioned.glyph.advance * layout.FontSize();
        // The first glyph that no longer fits marks the cut: with a width of 30 and glyphs of 10,
        // this is the fourth one.
        if (freeWidth < 0) return positioned.byteOffset;
    }
    return std::string::npos;
}

int CountCodePoints(const std::string& text) {
    return static_cast<int>(std::count_if(text.begin(), text.end(), IsCodePointStart));
}

// Joins the lines of pasted text with spaces.
std::string ToSingleLine(const std::string& text) {
    std::string joined;
    bool isAfterLineBreak = false;
    for (char c : text) {
        const bool isLineBreak = c == '\n' || c == '\r';
        if (isLineBreak) {
            isAfterLineBreak = true;
            continue;
        }
        // The space is added only when another character follows, so line breaks at the start or
        // end leave none, and several in a row leave one: "a\r\n\nb" becomes "a b".
        if (isAfterLineBreak && !joined.empty()) joined += ' ';
        isAfterLineBreak = false;
        joined += c;
    }
    return joined;
}

char ToCapital(char letter) {
    const bool isLowerCase = letter >= 'a' && letter <= 'z';
    return isLowerCase ? static_cast<char>(letter + 'A' - 'a') : letter;
}

}  // namespace

void TextInput::SetValue(std::string value) {
    // Reads the size before the string is moved away. The limit and the accepted characters apply
    // to Insert, not to values set here.
    const std::size_t end = value.size();
    ChangeValue(std::move(value), end);
}

void TextInput::ChangeValue(std::string newValue, std::size_t newCaret) {
    // Must be compared before newValue is moved from.
    const bool hasChanged = newValue != Value;
    Value = std::move(newValue);
    // Keeps the caret inside the value, since Value.substr throws if it starts beyond the end.
    caret = std::min(newCaret, Value.size());
    UpdateDisplay();
    if (hasChanged) OnValueChanged(Value);
}

void TextInput::OnEnabled() {
    Selectable::OnEnabled();
    UpdateDisplay();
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

void TextInput::BeginTyping(std::size_t newCaret) {
    isTyping = true;
    // A read-only field has no caret to move visibly, so its whole value is selected for copying.
    isAllSelected = ReadOnly;
    caret = newCaret;
    blinkTime = 0;
    if (!ReadOnly) Window::SetTextInput(true);
    UpdateDisplay();
}

void TextInput::EndTyping() {
    // Both OnDeselect and OnDisabled call this; the check ensures that OnEndEdit is raised once
    // per edit.
    if (!isTyping) return;
    isTyping = false;
    isAllSelected = false;
    if (!ReadOnly) Window::SetTextInput(false);
    UpdateDisplay();
    OnEndEdit(Value);
}

void TextInput::OnFrame() {
    Selectable::OnFrame();
    if (!isTyping) return;

    // Keeps the IME window next to the text field, which may move, for example when the window is resized.
    if (!ReadOnly)
        Window::SetTextInputPosition(Canvas::WorldToScreen(Object(), transform().WorldCorners()[0]));

    blinkTime += Time::UnscaledDelta();
    HandleKeys();  // may end the editing
    if (isTyping && !Input::TypedText().empty()) Insert(Input::TypedText());
    // MoveCaret and the Select All key don't refresh the display themselves. A changed width also
    // counts, because it changes how much text fits.
    const bool isOutdated =
        caret != lastCaret || VisibleWidth() != lastWidth || isAllSelected != wasAllSelected;
    if (isTyping && isOutdated) UpdateDisplay();

    // The caret is on for the first half of each second: 1.2 leaves 0.2 and shows it, 1.7 leaves
    // 0.7 and hides it. Keys reset blinkTime, so it stays visible while they are pressed.
    const bool isCaretOn = std::fmod(blinkTime, 1.0f) < 0.5f;
    if (Caret) Caret->SetActive(isTyping && !ReadOnly && isCaretOn);
}

void TextInput::HandleKeys() {
    for (Key key : Input::PressedKeys()) {
        blinkTime = 0;
        switch (key) {
            // These keys can end the editing.
            case Key::Enter:
                // Returns because any remaining keys of this frame must not change a field whose
                // editing has ended.
                PointerSystem::Select(nullptr);
                return;
            case Key::Tab:
                // Without a usable next field, Tab does nothing and editing continues.
                if (!Next || !Next->IsInteractable()) break;
                PointerSystem::Select(Next->Object());
                Next->BeginTyping(Next->Value.size());
                return;

            case Key::SelectAll:
                isAllSelected = true;
                break;
            case Key::Copy:
                // Copies the whole value whether or not it is selected, but never a password.
                if (ContentType != Kind::Password) TheDevice().clipboard->SetText(Value);
                break;
            case Key::Cut:
                if (ContentType == Kind::Password) break;
                TheDevice().clipboard->SetText(Value);
                isAllSelected = true;  // Cut deletes what it copies: the whole value
                // In a read-only field, Insert returns without a change, so Cut only copies.
                Insert("");            // replaces the selection with nothing
                break;
            case Key::Paste:
                Paste();
                break;

            case Key::Left:
            case Key::Right:
                MoveCaret(CaretBeside(key == Key::Right));
                break;
            case Key::Home:
                MoveCaret(0);
                break;
            case Key::End:
                MoveCaret(Value.size());
                break;
            case Key::Backspace:
                // Deletes a whole grapheme, so a letter and its combining accents disappear
                // together.
                Delete(PreviousGraphemeBoundary(Value, caret), caret);
                break;
            case Key::Delete:
                Delete(caret, NextGraphemeBoundary(Value, caret));
                break;
            default:
                break;
        }
    }
}

void TextInput::Paste() {
    const std::string copied = ToSingleLine(TheDevice().clipboard->Text());
    if (!copied.empty()) Insert(copied);  // an empty clipboard doesn't delete the selected value
    // Insert leaves the flag set in a read-only field and isn't called for an empty clipboard, so
    // it is cleared here for both cases.
    isAllSelected = false;
}

std::size_t TextInput::CaretBeside(bool toTheRight) const {
    // In right-to-left text the directions swap: the Left key moves forwards through the bytes.
    const bool isForwards = toTheRight != HasRightToLeftText(Value);
    return isForwards ? NextGraphemeBoundary(Value, caret) : PreviousGraphemeBoundary(Value, caret);
}

void TextInput::MoveCaret(std::size_t newCaret) {
    caret = newCaret;
    isAllSelected = false;
}

void TextInput::Delete(std::size_t start, std::size_t end) {
    // With everything selected, the range is ignored and Insert also handles the read-only case.
    if (isAllSelected)
        Insert("");  // replaces the selection with nothing
    else if (!ReadOnly)
        ChangeValue(Value.substr(0, start) + Value.substr(end), start);
    isAllSelected = false;
}

// Inserts text at the caret, or replaces the whole value if it is selected. Characters that the field doesn't
// accept, or that exceed its limit, are dropped.
void TextInput::Insert(const std::string& typed) {
    if (ReadOnly) return;
    std::string before = isAllSelected ? "" : Value.substr(0, caret);
    const std::string after = isAllSelected ? "" : Value.substr(caret);
    const int limit = Limit > 0 ? Limit : defaultLimit;
    // The limit counts code points of the remaining value: with a limit of 10 and 8 present, 2
    // more are accepted. A value set by code may exceed the limit; the result is then negative and
    // AcceptedPart returns nothing.
    before += AcceptedPart(typed, limit - CountCodePoints(before + after));
    isAllSelected = false;
    ChangeValue(before + after, before.size());
}

std::string TextInput::AcceptedPart(const std::string& typed, int maxCodePoints) const {
    std::string accepted;
    int remaining = maxCodePoints;
    std::size_t graphemeEnd = 0;
    std::size_t offset = 0;
    while (offset < typed.size() && remaining > 0) {
        // True at the start of each grapheme, including the first one at 0. A grapheme of 3 code
        // points with 2 remaining ends the loop, so the text after it is dropped as well.
        if (offset == graphemeEnd) {
            graphemeEnd = NextGraphemeBoundary(typed, offset);
            // Don't cut emoji and accented letters that consist of several code points.
            if (CountCodePoints(typed.substr(offset, graphemeEnd - offset)) > remaining) break;
        }

        const std::size_t next = NextCodePoint(typed, offset);
        const std::string character = typed.substr(offset, next - offset);
        offset = next;
        // Rejected characters don't use up the limit, so "1-2-3" in a digit field with room for 3
        // becomes "123".
        if (!Accepts(character)) continue;
        accepted += character;
        // The last byte of a multi-byte character is never in the range a to z, so only ASCII
        // letters change.
        if (InCapitals) accepted.back() = ToCapital(accepted.back());
        --remaining;
    }
    return accepted;
}

bool TextInput::Accepts(const std::string& character) const {
    const unsigned char byte = character[0];
    // Characters of several bytes are not ASCII, so digit and letter fields reject them, while the
    // other kinds accept them.
    const bool isAscii = character.size() == 1 && byte < 0x80;
    const bool isControl = isAscii && std::iscntrl(byte);
    const bool isDigit = isAscii && std::isdigit(byte);
    const bool isLetter = isAscii && std::isalpha(byte);
    if (ContentType == Kind::Digits) return isDigit;
    if (ContentType == Kind::LettersAndDigits) return isDigit || isLetter;
    return !isControl;
}

std::string TextInput::VisibleText() const {
    if (ContentType != Kind::Password) return Value;
    std::string dots;
    const int length = CountCodePoints(Value);
    for (int i = 0; i < length; ++i) dots += passwordDot;
    return dots;
}

std::size_t TextInput::ToVisibleOffset(std::size_t valueOffset) const {
    if (ContentType != Kind::Password) return valueOffset;
    // Each code point is displayed as one dot of 3 bytes. In the value "é1", offset 3 follows two
    // code points and becomes 6.
    return CountCodePoints(Value.substr(0, valueOffset)) * passwordDot.size();
}

std::size_t TextInput::CaretNear(glm::vec2 screenPoint) const {
    const auto point = ValueText ? Canvas::ScreenToRect(ValueText->Object(), screenPoint) : std::nullopt;
    // Without a position in the text, the caret stays where it is.
    if (!point) return caret;

    // Measures the text as it is displayed, because BestFit may have reduced the font size.
    const TextLayout layout = ValueText->Layout();
    const float left = ValueText->transform().RectMin().x;
    std::size_t nearest = caret;
    float minDistance = std::numeric_limits<float>::max();
    auto compare = [&](std::size_t candidate) {
        const std::size_t visibleOffset = ToVisibleOffset(candidate);
        if (visibleOffset < hiddenBytes) return;  // scrolled out of view on the left
        const float x = left + layout.CaretAt(visibleOffset - hiddenBytes);
        const float distance = std::abs(x - point->x);
        if (distance < minDistance) {
            nearest = candidate;
            minDistance = distance;
        }
    };
    // Only grapheme boundaries are candidates, so a click can't put the caret inside a character.
    // The end of the value is compared separately, which also covers an empty value.
    for (std::size_t i = 0; i < Value.size(); i = NextGraphemeBoundary(Value, i)) compare(i);
    compare(Value.size());
    return nearest;
}

float TextInput::VisibleWidth() const { return ValueText ? ValueText->transform().Size().x : 0; }

void TextInput::UpdateDisplay() {
    // Recorded first, because OnFrame compares against this state and the methods called below use
    // lastWidth.
    lastCaret = caret;
    lastWidth = VisibleWidth();
    wasAllSelected = isAllSelected;
    if (Focus) Focus->SetActive(isTyping);
    if (Hint) Hint->SetEnabled(Value.empty() && !isTyping);
    if (Caret) Caret->SetActive(isTyping && !ReadOnly);
    if (!ValueText) return;

    if (isTyping) {
        ShowTextAroundCaret();
    } else {
        hiddenBytes = 0;
        ValueText->SetText(VisibleText());
    }
    if (Selection) UpdateSelection();
}

void TextInput::UpdateSelection() {
    Selection->SetActive(isAllSelected);
    // Text wider than the field doesn't extend the highlight beyond it.
    const float width = std::min(ValueText->Layout().Width(), lastWidth);
    Selection->transform.SetSize({width, Selection->transform.Size().y});
}

void TextInput::ShowTextAroundCaret() {
    std::string visible = VisibleText();
    const std::size_t caretOffset = ToVisibleOffset(caret);
    const TextLayout layout = LayOutLike(*ValueText, visible);

    // Scrolls the text only if the caret would otherwise be out of view, and leaves no empty space after the
    // end of the text.
    const std::size_t minHidden = BytesToHide(layout, caretOffset, lastWidth);
    // Hiding more than this would leave a gap on the right or hide the caret. With ten one-byte
    // glyphs of width 10, a width of 50 and 5 bytes hidden, moving the caret to 2 gives a minimum
    // of 0 and a maximum of min(2, 5) = 2, so the text scrolls back just to the caret.
    const std::size_t maxHidden = std::min(caretOffset, BytesToHide(layout, visible.size(), lastWidth));
    hiddenBytes = std::clamp(hiddenBytes, minHidden, maxHidden);
    visible.erase(0, hiddenBytes);
    // Measures again, as the text now starts at the first visible byte. If everything fits, npos
    // keeps the whole string.
    ValueText->SetText(visible.substr(0, BytesThatFit(LayOutLike(*ValueText, visible), lastWidth)));

    // The subtraction can't wrap around, because hiddenBytes is at most maxHidden, which is at
    // most caretOffset.
    if (Caret) PlaceCaret(caretOffset - hiddenBytes);
}

void TextInput::PlaceCaret(std::size_t offset) {
    const Transform& text = ValueText->transform();
    // Uses the layout of the displayed text, so ValueText must already have its new text when this
    // is called.
    const float distanceFromLeft = ValueText->Layout().CaretAt(offset);
    glm::vec3 position = Caret->transform.LocalPosition();
    // Caret and ValueText are siblings, so their local positions share the same origin. Only x
    // changes; the caret keeps its height and depth.
    position.x = text.LocalPosition().x + text.RectMin().x + distanceFromLeft;
    Caret->transform.SetLocalPosition(position);
}

REGISTER_COMPONENT(TextInput)

}  // namespace engine
