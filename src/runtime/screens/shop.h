// What other rooms ask of the shops, which sell. `shop/` defines it.
#pragma once

// The player cannot pay: says what is missing, and leads to where it is sold.
void offerGold();
void offerCoins();

void showItemBuyInGame(int item);        // sells a booster while a level is played
void win07_init(int page);               // the store; page 3 sells gold
void gui04_1Init();                      // gift packs: VIP
void gui04_2Init();                      // super
void gui04_3Init();                      // for newcomers
void gui04_6Init();                      // on Sundays
void gui21_1_Init();                     // what each booster does
void win27_22_init(int tab = 2);         // boosters
void win27_25_init(bool going_to_level); // energy
void joinVip2();
void win03_init(); // the bag
