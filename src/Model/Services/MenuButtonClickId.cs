namespace Kelthorn.Services;

/// <summary>Home page buttons, named as in analytics events.</summary>
public enum MenuButtonClickId
{
    store,
    chests,
    free_reward,
    daily_reward,
    offer,
    daily_box,
}
