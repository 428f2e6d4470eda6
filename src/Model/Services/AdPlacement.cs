namespace Kelthorn.Services;

/// <summary>Place in the game where an advert is offered or shown.</summary>
public enum AdPlacement
{
    Timer_decrease = 0,
    Quest_update = 1,
    Shop_ad_reward = 2,
    Free_ad_reward_1 = 3,
    Free_ad_reward_2 = 4,
    Free_ad_reward_3 = 5,
    Free_ad_reward_4 = 6,
    Resource_ad_reward = 7,
    Win_battle_bonus = 8,
    Lose_battle_bonus = 9,
    Win_core_gameplay = 10,
    Sponsor_quest = 11,
    None = 10000,
}
