#pragma once

#include <string>

#include "devserver/Visit.h"

namespace plorx::devserver {

// Each city asks for the counts of the mailbox when it stands.
struct CityBuilt {};

// A mail of the system. Its attachments are given when the player takes them. What has become due
// while he was away bears the time at which it did.
void sendMail(Visit& visit, const std::string& text, const Items& attachments = {}, int time = 0);
// For what the bag has no room for: all of it waits in one mail.
void keepInMail(Visit& visit, ItemCount item);

}  // namespace plorx::devserver
