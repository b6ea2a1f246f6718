#pragma once
#include <string>

namespace game {

// Interface to the client library of the support desk. The functions must be called in the order of their
// declaration.
class SupportDesk {
public:
    virtual ~SupportDesk() = default;
    virtual void Initialize(const std::string& address, const std::string& application,
                            const std::string& client) = 0;
    virtual void SetAnonymousIdentity(const std::string& name, const std::string& mail) = 0;
    virtual void ShowRequestCreation() = 0;
};

// Returns the current implementation, which tests can replace. The default implementation opens the support
// page in the browser, and passes the player's name and e-mail address in the URL.
SupportDesk*& TheSupportDesk();

// Asks for the player's name and e-mail address, then opens the support desk's contact form. Can be called on
// any screen. The deployment settings "supportAddress", "supportApplication" and "supportClient" configure
// the support desk. The default address is the localized string URL_CONTACT.
void OpenContactRequest();

}  // namespace game
