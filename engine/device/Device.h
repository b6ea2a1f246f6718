#pragma once
#include <cstdint>
#include <string>

// What the client asks of the device beside picture, sound and input: one narrow service for each need.
namespace engine {

struct SystemLanguage {
    virtual std::string Code() = 0;  // with the country, where it is known: "ja", "zh-TW", "en-GB"
};

struct Battery {
    virtual float Level() = 0;  // 0 to 1; full where there is none. May be asked every frame.
};

struct Clipboard {
    virtual void SetText(const std::string& text) = 0;
    virtual std::string Text() = 0;
};

struct Display {
    virtual void KeepAwake(bool isOn) = 0;
};

// Opens an address in the device's own browser, mail program or store. Other schemes are refused: addresses
// come from servers and pages.
struct Browser {
    virtual void Open(const std::string& address) = 0;
};

struct Application {
    virtual void Quit() = 0;  // at the end of the frame
};

struct Machine {
    virtual std::string ModelName() = 0;
    virtual std::int64_t UsedMemory() = 0;    // bytes held by this program
    virtual std::int64_t ObjectMemory() = 0;  // of its objects alone
};

struct Device {
    SystemLanguage* language;
    Battery* battery;
    Clipboard* clipboard;
    Display* screen;
    Browser* browser;
    Application* application;
    Machine* machine;
};

// TheDevice().clipboard->SetText(…). Tests put a ScriptedDevice in its place.
Device& TheDevice();

bool IsAddressForBrowser(const std::string& address);

}  // namespace engine
