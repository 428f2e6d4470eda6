using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>
/// Row of counters in the top bar for the player's strength, battle pass tokens and currencies. Each world has its own row in matching
/// colours.
/// </summary>
internal sealed class Purse : Script
{
    public const float Gap = 18;

    private readonly BpTokensPanel tokens;
    private readonly TopCurrencyPanel dust, coins;

    private Purse(StrengthPanel strength, BpTokensPanel tokens, TopCurrencyPanel dust, TopCurrencyPanel gems, TopCurrencyPanel coins) =>
        (Strength, this.tokens, this.dust, Gems, this.coins) = (strength, tokens, dust, gems, coins);

    public StrengthPanel Strength { get; }

    public TopCurrencyPanel Gems { get; }

    public static Purse Build(PaperWorld world, RectTransform parent)
    {
        var make = new PageMaker(world);
        var row = new SceneObject("Purse", parent);
        row.Add(new HorizontalLayout { Spacing = Gap, Alignment = new(1, 0.5f) });
        return row.Add(new Purse(
            StrengthPanel.BuildCard(make, row.Rect),
            BpTokensPanel.Build(make, row.Rect),
            AddCounter(ResourceType.Dust),
            AddCounter(ResourceType.Gems),
            AddCounter(ResourceType.Coins)));

        TopCurrencyPanel AddCounter(ResourceType resource) => TopCurrencyPanel.Build(make, row.Rect, resource);
    }

    /// <summary>Updates the strength and the currencies from the profile.</summary>
    public void Refresh()
    {
        Strength.SetStrength(ProfileManager.Profile.PlayerStrength);
        foreach (var counter in new[] { dust, Gems, coins }) counter.SetValue(ProfileManager.GetResource(counter.ResourceType));
    }

    /// <summary>Shows only the counters that the current page needs.</summary>
    /// <param name="config">Specifies which counters the page shows.</param>
    /// <param name="isHomePage">Whether this is the home page, which shows the strength and the tokens elsewhere.</param>
    /// <param name="leadsToShop">Whether the currency counters have a plus button that opens the shop.</param>
    public void Show(PanelResourceConfig config, bool isHomePage, bool leadsToShop)
    {
        foreach (var counter in new[] { dust, Gems, coins }) counter.HasPlus = leadsToShop;
        Strength.Object.SetActive(config.ShowStrengthPanel && !isHomePage);
        tokens.Object.SetActive(config.ShowTokenBpPanel && !isHomePage && BattlePassManager.IsSeasonActive);
        dust.Object.SetActive(config.ShowDustPanel);
        Gems.Object.SetActive(config.ShowGemsPanel);
        coins.Object.SetActive(config.ShowCoinsPanel);
    }
}
