using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Shop;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>
/// Manages the resource counters in the top bar, and animates received resources flying to them. The animations don't change the profile,
/// so callers must add the resources there first.
/// </summary>
public sealed class CurrencyManager : SingleUiBehaviour<CurrencyManager>
{
    private readonly Dictionary<ResourceType, ICurrencyPanel> panels = [];

    /// <summary>Registers a counter that has become visible. Only one counter per resource can be registered at a time.</summary>
    public void Register(ICurrencyPanel panel) => panels.Add(panel.ResourceType, panel);

    public void Unregister(ICurrencyPanel panel)
    {
        if (panels.GetValueOrDefault(panel.ResourceType) == panel) panels.Remove(panel.ResourceType);
    }

    /// <summary>Rectangles of all visible counters in the top bar.</summary>
    public IEnumerable<RectTransform> Cards => panels.Values.Select(static panel => panel.Card);

    /// <summary>Returns the rectangle of a resource's counter in the top bar, or null if it isn't visible.</summary>
    public RectTransform? FindCard(ResourceType type) => panels.GetValueOrDefault(type)?.Card;

    /// <summary>
    /// Animates received resources flying to their counters, one after another to give the player time to read each amount.
    /// </summary>
    /// <param name="gains">Received resources, which must already be in the profile. Those without a visible counter are skipped.</param>
    /// <param name="from">Start position in canvas world space, or null for the centre of the screen.</param>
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

    /// <summary>Animates a received resource flying to its counter. Does nothing if the counter isn't visible.</summary>
    /// <param name="type">The received resource.</param>
    /// <param name="from">Start position in canvas world space.</param>
    /// <param name="amount">Received amount, which must already be in the profile.</param>
    public void PlayAddAnimation(ResourceType type, Vector3 from, int amount) => panels.GetValueOrDefault(type)?.PlayAddAnimation(from, amount);

    /// <summary>
    /// Tells the player that they don't have enough of a resource. Does nothing if no counter for the resource is visible.
    /// </summary>
    public void ShowNotEnough(ResourceType type)
    {
        if (ExtraLayerUI.Exists && ExtraLayerUI.I.FindShown(type) is { } popupPanel) popupPanel.PlayNotEnough();
        else panels.GetValueOrDefault(type)?.ShowNotEnough();
    }

    /// <summary>Spends a resource if the player has enough of it. Otherwise, opens a popup that offers more and returns false.</summary>
    /// <param name="type">Resource to spend.</param>
    /// <param name="price">Amount to spend.</param>
    /// <param name="place">Purpose of the purchase, for analytics.</param>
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
