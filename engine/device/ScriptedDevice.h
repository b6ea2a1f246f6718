/*
 * Points every service of the shared device at a single object whose public fields hold both the
 * prepared answers and the recorded calls. The swap lasts from construction to destruction, so the
 * object must outlive the code that uses the services under its control.
 */
#pragma once
#include <vector>

#include "engine/device/Device.h"

namespace engine {

// Takes the device's place while it lives: tests and tours set what it answers and read what was asked of it.
class ScriptedDevice : SystemLanguage, Battery, Clipboard, Display, Browser, Application, Machine {
public:
    std::string languageCode = "en";
    float batteryLevel = 1;
    std::string modelName = "Test Device";
    std::int64_t usedMemory = 0;

    std::string copiedText;
    bool isKeptAwake = false;
    std::vector<std::string> openedAddresses;
    bool hasQuit = false;

    // Each `this` converts to a different base class, so the order must match the fields of
    // Device.
    ScriptedDevice() : before(TheDevice()) { TheDevice() = {this, this, this, this, this, this, this}; }
    ~ScriptedDevice() { TheDevice() = before; }
    ScriptedDevice(const ScriptedDevice&) = delete;
    ScriptedDevice& operator=(const ScriptedDevice&) = delete;

private:
    std::string Code() override { return languageCode; }
    float Level() override { return batteryLevel; }
    void SetText(const std::string& text) override { copiedText = text; }
    // Returns the last text set through the service, or whatever was assigned to the field
    // directly.
    std::string Text() override { return copiedText; }
    void KeepAwake(bool isOn) override { isKeptAwake = isOn; }
    void Open(const std::string& address) override {
        if (IsAddressForBrowser(address)) openedAddresses.push_back(address);
    }
    void Quit() override { hasQuit = true; }
    std::string ModelName() override { return modelName; }
    std::int64_t UsedMemory() override { return usedMemory; }
    std::int64_t ObjectMemory() override { return usedMemory; }

    // Holds a copy of the pointers, because a reference would see the replaced ones and restore
    // nothing.
    Device before;
};

}  // namespace engine
