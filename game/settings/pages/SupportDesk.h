#pragma once
#include <string>

namespace game {

// Interface to the support desk's client library. The functions are called in this order.
class SupportDesk {
public:
    virtual ~SupportDesk() = default;
    virtual void Initialize(const std::string& address, const std::string& application,
                            const std::string& client) = 0;
    virtual void SetAnonymousIdentity(const std::string& name, const std::string& mail) = 0;
    virtual void ShowRequestCreation() = 0;
};

// The default implementation opens the support page in the browser, with the query parameters "name" and
// "email". Tests can replace it.
SupportDesk*& TheSupportDesk();

// Asks for the player's name and e-mail address, then opens the support desk's contact form. Available on all
// screens. The support desk is configured in the deployment settings "supportAddress", "supportApplication"
// and "supportClient". The default address is the text URL_CONTACT.
void OpenContactRequest();

}  // namespace game
