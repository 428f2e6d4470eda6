using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>Ends the level that the player is on for gems. The nearer its end, the fewer.</summary>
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

    /// <summary>Behind the map there is nothing to hurry to.</summary>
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
