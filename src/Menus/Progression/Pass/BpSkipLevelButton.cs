using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>Button for buying the next season level with gems. The price falls as the player earns experience towards that level.</summary>
internal sealed class BpSkipLevelButton : UIScript
{
    private readonly Label price;
    private int shownPrice;

    private BpSkipLevelButton(Button button, Label price)
    {
        this.price = price;
        button.Clicked += () => BpSkipLevelPopup.Show(BattlePassProfile.Profile.GetExpToNextLevel(), shownPrice, static isSkipped =>
        {
            if (isSkipped) BattlePassProfile.Profile.SkipLevel();
        });
    }

    public static BpSkipLevelButton Build(PageMaker make, RectTransform parent)
    {
        var button = make.Button(parent, icon: Icon.Skip);
        return button.Object.Add(new BpSkipLevelButton(button, make.Paper.AddPrice(button, Icon.Gem, 0)));
    }

    /// <summary>Updates the price. Hides the button once the player has reached the last regular level.</summary>
    public void Refresh()
    {
        var profile = BattlePassProfile.Profile;
        bool isOffered = profile.SeasonSettings is { } settings && profile.GetCurrentSeasonLevel() < settings.RewardMapSize;
        Object.SetActive(isOffered);
        if (!isOffered) return;
        shownPrice = profile.SeasonSettings!.GetSkipLevelPrice(profile.GetCurrentSeasonLevel(), profile.GetNormalizedExperience());
        price.Text = NumberFormatHelper.Format(shownPrice);
    }
}
