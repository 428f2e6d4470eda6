namespace Kelthorn.Services;

/// <summary>Doors of the first page, as reports name them.</summary>
public enum MenuButtonClickId
{
    store,
    chests,
    free_reward,
    daily_reward,
    offer,
    daily_box,
}
