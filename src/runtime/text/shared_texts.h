// The numbers of texts that several files show. A text that one file shows has its number there.
#pragma once

constexpr int text_id = 16;
constexpr int text_score = 17;
constexpr int text_gold_piece = 24;
constexpr int text_all_levels_won = 42;
constexpr int text_gold_gained = 44;
constexpr int text_pack_bought = 96;
constexpr int text_days = 99;
constexpr int text_ends_in = 101;
constexpr int text_energy_unlimited = 106;
constexpr int text_energy_full = 107;
constexpr int text_power_magic_bought = 108;
constexpr int text_no_link = 137;
constexpr int text_rank = 151;
constexpr int text_after_rank = 153;
constexpr int text_closed_today = 156;
constexpr int text_pieces = 160;
constexpr int text_purchase_failed = 262;
constexpr int text_player_id = 1234;
constexpr int text_all_sent = 1235;
constexpr int text_no_friendship = 1249;
constexpr int text_becomes = 1266;
constexpr int text_times = 1296;
constexpr int text_well_done = 1300;
constexpr int text_sold_out = 1320;
constexpr int text_sale_over = 1321;
constexpr int text_no_gold = 1337;
constexpr int text_shared = 1354;
constexpr int text_not_shared = 1355;
constexpr int text_no_card = 1369;
constexpr int text_no_coins = 1388;
constexpr int text_coins = 3058;
constexpr int text_gold = 3059;
constexpr int text_data_is_fetched = 3164;
