// What other modules call of the shops. `shop/` defines it.
#pragma once

#include <cstdint>
#include <functional>
#include <string>

class Node;
class Popup;
struct Reward;

constexpr int coin_page = 2; // of the currency store and its prompt
constexpr int gold_page = 3;

constexpr int privileges_tab = 1; // of the item store
constexpr int items_tab = 2;
constexpr int timed_tab = 3;

// The player cannot pay: says what is missing, and leads to where it is sold.
void offerGold();
void offerCoins();
void showItemBuyInGame(int item);      // sells a booster while a level is played
void win07_init(int page = gold_page); // opens the currency store
void gui04_1Init();                    // opens the VIP pack's offer
void gui04_2Init();                    // opens the super pack's offer
void gui04_3Init();                    // opens the newcomers' pack's offer
void gui04_6Init();                    // opens Sunday's offer
void greetWithSundayOffer(); // its price rests: it lies where the first press of every other day goes
void gui21_Init();           // explains the boosters before the chosen level
void gui21_1_Init();         // explains each booster
void win27_22_init(int tab = items_tab); // opens the item store
void win27_25_init(bool going_to_level); // opens the energy popup
void joinVip2();
void win03_init();     // opens the bag
void showFreeEnergy(); // energy from outside the shops flies in, also on the energy popup

// --- stores ---
// Offers one pack to a player who is short of `cost`.
void win07_1_init(int page = coin_page, std::int64_t cost = 0);
void win18_05_init(std::int64_t package);    // opens a package's timed sale, if the sale runs
void XCmenuhomepageSelector18_21();          // closes the timed sale
void showVideoAdTip(Node* parent = nullptr); // offers a video, for a gift in the level

// --- parts of the shops that other screens show ---
void showPurse(const Popup& shop); // what the player has, in sight above a popup
// The reward's items, three in a row.
void showGoods(Node& shelf, const Reward& reward, std::int64_t stamina = 0);
std::string opensAt(std::int64_t booster);         // "level 14 and above", if the player can't use it yet
void showGoldPacksOfGooglePlay(const Node& cards); // which their buttons then buy
std::string priceOfNewbiePack();
void buyGiftPack(int gift);
void buyPowerMagic(std::function<void()> close); // Sunday's offer; `close` when the answer is lost
void flyPackIn(std::int64_t gift, std::function<void()> done = {});

// --- offers and membership ---
void win08_init(int variant); // opens the offer of the first-purchase gift
void XCMenu04_01();           // closes the first open pack or Sunday offer
void win17_11_close();        // closes the popup of a single item
void XCMenu1809_01();         // closes the sale of a booster in a level
void showBuyPowerMagicSuc();  // Sunday's free hour has begun; nothing while that is said already
void StaminaUpAni();          // on the VIP pack: its energy flies to the counter
void hideVip2Buttons();       // the player has joined: an open offer of membership says so
void welcomeVip2();
void apologizeForVip();
inline bool popUpVip = false; // a player who turns the next pack down is offered membership

// --- Currently unused: kept as part of the interface.

// How is the purchase in `PaymentInfo` to be paid? The price is in yuan.
void showDiffPayChoice(Node* parent, const std::string& name, double price, int picture = 0);
