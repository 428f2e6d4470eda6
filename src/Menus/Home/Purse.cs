using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>What the player owns, side by side, in the colours of one world.</summary>
internal sealed class Purse : Script
{
    public const float Gap = 18;

    private readonly TopCurrencyPanel dust, coins;

    private Purse(TopCurrencyPanel dust, TopCurrencyPanel gems, TopCurrencyPanel coins) => (this.dust, Gems, this.coins) = (dust, gems, coins);

    public TopCurrencyPanel Gems { get; }

    /// <param name="hasShop">Whether there is a page that has more of it.</param>
    public static Purse Build(PaperWorld world, RectTransform parent, bool hasShop)
    {
        var make = new PageMaker(world);
        var row = new SceneObject("Purse", parent);
        row.Add(new HorizontalLayout { Spacing = Gap, Alignment = new(1, 0.5f) });
        return row.Add(new Purse(AddCounter(ResourceType.Dust), AddCounter(ResourceType.Gems), AddCounter(ResourceType.Coins)));

        TopCurrencyPanel AddCounter(ResourceType resource) => TopCurrencyPanel.Build(make, row.Rect, resource, hasShop);
    }

    /// <summary>Writes what the player has now.</summary>
    public void Refresh()
    {
        foreach (var counter in new[] { dust, Gems, coins }) counter.SetValue(ProfileManager.GetResource(counter.ResourceType));
    }

    /// <summary>Shows the counters that belong to a page.</summary>
    public void Show(PanelResourceConfig config)
    {
        dust.Object.SetActive(config.ShowDustPanel);
        Gems.Object.SetActive(config.ShowGemsPanel);
        coins.Object.SetActive(config.ShowCoinsPanel);
    }
}
