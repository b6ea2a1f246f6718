#pragma once
#include "engine/ui/Text.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// The standard dialog for messages and questions. ShowMessage and Ask create and open a dialog. The Generate
// functions only create it; open it with RequestBegin or Show. All strings are displayed as is, so pass
// translated strings, not text keys.
class CommonDialog : public ButtonDialog {
public:
    using DialogPtr = engine::Ptr<CommonDialog>;

    // Shows a message. Without a title, the title bar is hidden.
    static engine::Routine ShowMessage(std::string text, std::string title = "");
    // Asks a question. Returns true if the player presses OK.
    static engine::Task<bool> Ask(std::string text);
    using ButtonDialog::Ask;

    static DialogPtr Generate(SizeType sizeType, EndedDelegate onEnded = nullptr,
                              SelectedDelegate onSelected = nullptr);
    // Create a dialog with the given text and standard buttons: OK and Cancel, only OK, or only Close. The
    // Close button sets Result to Cancel.
    static DialogPtr GenerateSelection(const std::string& text, EndedDelegate onEnded = nullptr,
                                       SelectedDelegate onSelected = nullptr);
    static DialogPtr GenerateOK(const std::string& text, EndedDelegate onEnded = nullptr,
                                SelectedDelegate onSelected = nullptr);
    static DialogPtr GenerateClose(const std::string& text, EndedDelegate onEnded = nullptr,
                                   SelectedDelegate onSelected = nullptr);

    // Like the Generate functions, but the dialog appears in front of everything else, including fades and
    // the loading indicator.
    static DialogPtr SystemGenerate(SizeType sizeType, EndedDelegate onEnded = nullptr,
                                    SelectedDelegate onSelected = nullptr);
    static DialogPtr SystemGenerateSelection(const std::string& text, EndedDelegate onEnded = nullptr,
                                             SelectedDelegate onSelected = nullptr);
    static DialogPtr SystemGenerateOK(const std::string& text, EndedDelegate onEnded = nullptr,
                                      SelectedDelegate onSelected = nullptr);
    static DialogPtr SystemGenerateClose(const std::string& text, EndedDelegate onEnded = nullptr,
                                         SelectedDelegate onSelected = nullptr);

    // Like ButtonDialog::SetupBase, but hides the title if the size is CommonSmall.
    CommonDialog& SetupBase(std::optional<SizeType> sizeType, EndedDelegate onEnded,
                            SelectedDelegate onSelected);
    void SetText(const std::string& label);
    void SetTitle(const std::string& label);
    void SetTitle(const char* label) { SetTitle(std::string(label)); }
    void SetTitle(bool visible);
    void ShowTitle(const std::string& label);  // sets the title and shows its bar, which small dialogs hide

private:
    engine::Ptr<engine::Text> Title;  // its parent is the title bar, which SetTitle(bool) shows or hides
    engine::Ptr<engine::Text> Text;

    BOOST_DESCRIBE_CLASS(CommonDialog, (ButtonDialog), (), (), (Title, Text))
};

}  // namespace game
