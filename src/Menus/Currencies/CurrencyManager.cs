using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Shop;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>
/// Finds the counter of a resource in the top bar, so that any page can let an amount fly there. What the player owns is in his profile: the counters only show it.
/// </summary>
public sealed class CurrencyManager : SingleUiBehaviour<CurrencyManager>
{
    private readonly Dictionary<ResourceType, ICurrencyPanel> panels = [];

    /// <summary>One for each resource, as long as it can be seen.</summary>
    public void Register(ICurrencyPanel panel) => panels.Add(panel.ResourceType, panel);

    public void Unregister(ICurrencyPanel panel)
    {
        if (panels.GetValueOrDefault(panel.ResourceType) == panel) panels.Remove(panel.ResourceType);
    }

    /// <summary>All counters that can be seen in the top bar.</summary>
    public IEnumerable<RectTransform> Cards => panels.Values.Select(static panel => panel.Card);

    /// <summary>The counter that can be seen in the top bar.</summary>
    public RectTransform? FindCard(ResourceType type) => panels.GetValueOrDefault(type)?.Card;

    /// <summary>One after the other, so that each amount can be read.</summary>
    /// <param name="from">A place in the world; the middle of the screen if there is none.</param>
    public void PlayAddAnimations(IEnumerable<(ResourceType Type, int Amount)> gains, Vector3? from = null)
    {
        float delay = 0;
        foreach (var (type, amount) in gains)
        {
            if (amount == 0 || panels.GetValueOrDefault(type) is not { } panel) continue;
            panel.PlayAddAnimation(from ?? Transform.Position, amount, delay);
            delay += UIPooldObjects.AmountSeconds;
        }
    }

    /// <inheritdoc cref="ICurrencyPanel.PlayAddAnimation"/>
    public void PlayAddAnimation(ResourceType type, Vector3 from, int amount) => panels.GetValueOrDefault(type)?.PlayAddAnimation(from, amount);

    /// <summary>Tells the player that he has too little of it, at the counter that he sees.</summary>
    public void ShowNotEnough(ResourceType type)
    {
        if (ExtraLayerUI.Exists && ExtraLayerUI.I.FindShown(type) is { } lent) lent.PlayNotEnough();
        else panels.GetValueOrDefault(type)?.ShowNotEnough();
    }

    /// <summary>Takes what something costs, or offers the player more of it.</summary>
    public bool TrySpend(ResourceType type, int price, ResourceSpendPlace place)
    {
        bool hasEnough = ProfileManager.GetResource(type) >= price;
        if (hasEnough) ProfileManager.SpendResource(type, price, place);
        else NotEnoughResPopup.Show(type, price - ProfileManager.GetResource(type));
        return hasEnough;
    }

    protected override void Construct() { }

    protected override void CleanUp() { }
}
