// Handles a login that fails and a link that breaks. Before the game is entered, play goes on with the
// device's data; in the game the link is rebuilt silently, through the gate first, then by a full login. A
// social login can also end because the account plays elsewhere, or bring the guest's progress along.
#pragma once

#include "rules/protocol/packet.h"

void OnLoginError(int code);
void LoginReconnect();
void LoginWeChatMerger();
void kickByWeChat(int login_type);  // the account plays on another device
bool accountPlaysElsewhere();       // since such a kick, and until the next start
void askToMerge(std::int64_t bind); // shall the guest's progress go to the social account?
bool guestIsJoining();              // agreed, and the social account's player is loaded and connected
void keepLinkAlive();               // every second

// From the world's answer until the game opens, the wait screen stands only as long as the server answers.
void startWaitingForData();
void stopWaitingForData();

// --- answers ---
void G_C_HandleClientReconnectGateResp(const Value& header, Packet& packet);
void C_W_HandleClientMergerWeChatResp(const Value& header, Packet& packet);
void G_C_HandleClientKickWeChatResp(const Value& header, Packet& packet);
