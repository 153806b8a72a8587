#pragma once

/// What the events hub can show; several may be open at once. To add a panel, make a window for it, and add a flag here
/// and a row in Activities.cpp.
enum HubPanel : unsigned {
    UI_ENTER_WINDOW = 1u << 0,
    UI_SIGN_WINDOW = 1u << 1,
    UI_GOODS_INFO_WINDOW = 1u << 2,
    UI_SEVEN_GIFT_WINDOW = 1u << 3,
    UI_SECTION_PASS_WINDOW = 1u << 4,
    UI_FIGHTING_RANK_WINDOW = 1u << 5,
    UI_LEVEL_REACH_WINDOW = 1u << 6,
    UI_FIGHTING_REACH_WINDOW = 1u << 7,
    UI_REWARDS_INFO_WINDOW = 1u << 8,
    UI_CARD_REWARDS_WINDOW = 1u << 9,
    UI_ONLINE_GIFT_WINDOW = 1u << 10,
    UI_SUNSHINE_MONEY_WINDOW = 1u << 11,
    UI_BUY_GOODS_WINDOW = 1u << 12,
    UI_ACT_NUM_WINDOW = 1u << 13,
    UI_ACT_FATIGUE_WINDOW = 1u << 14,
    UI_MONTH_CARD_WINDOW = 1u << 15,
    UI_PAY_MONEY_WINDOW = 1u << 16,
    UI_DISCOUNT_SALE_WINDOW = 1u << 17,
    UI_GROWTH_FUND_WINDOW = 1u << 18,
    UI_LUCKY_CAT_WINDOW = 1u << 19,
    UI_BINGDING_WINDOW = 1u << 20,
};

/// Titles of the hub's rewards list; several may show.
enum HubTitle : unsigned {
    LIST_TITLE_FLAG_ALL_REWARDS = 1u << 0,
    LIST_TITLE_FLAG_GET_REWARDS = 1u << 1,
    LIST_TITLE_FLAG_ONLINE_REWARDS = 1u << 2,
    LIST_TITLE_FLAG_PAY_MONEY = 1u << 3,
};
