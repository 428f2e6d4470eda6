using System.Collections;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Services;
using Tamsel.UI;

namespace Kelthorn.Rewards;

/// <summary>Opens a gift. Where adverts are offered, one more card follows for one.</summary>
public sealed class GiftOpeningPopup : RewardOpeningPopup
{
    public const string PageName = "GiftOpeningPopup";

    /// <summary>Until the player can go on without the card for an advert.</summary>
    private const float SkipTimeDelay = 5;

    private readonly BonusCard bonusCard;
    private GiftResourceData? bonusReward;
    private Action? onClosed;

    private GiftOpeningPopup(UiController pages) : base(pages, PageName)
    {
        bonusCard = BonusCard.Build(Make, Sheet);
        Closed += () =>
        {
            var then = onClosed;
            onClosed = null;
            then?.Invoke();
        };
    }

    private static int HighestArena => ProfileManager.Profile.OpenedArenas.Max();

    public static void Build(UiController pages) => _ = new GiftOpeningPopup(pages);

    /// <summary>Opens a gift that wasn't won in an arena.</summary>
    /// <inheritdoc cref="Init(GiftSettings, int, Action?, Action?)"/>
    public static void Open(GiftType gift, Action? pay = null, Action? onClosed = null)
    {
        Init(gift, pay, onClosed);
        UiController.Open(PageName);
    }

    /// <inheritdoc cref="Init(GiftSettings, int, Action?, Action?)"/>
    public static void Open(GiftSettings gift, int arena, Action? pay = null, Action? onClosed = null)
    {
        Init(gift, arena, pay, onClosed);
        UiController.Open(PageName);
    }

    /// <summary>For a gift that wasn't won in an arena.</summary>
    /// <inheritdoc cref="Init(GiftSettings, int, Action?, Action?)"/>
    public static void Init(GiftType gift, Action? pay = null, Action? onClosed = null) => Init(SettingsProvider.GetGiftSettings(gift), HighestArena, pay, onClosed);

    /// <summary>Draws what is in it and books that together with what it costs. The page can open later.</summary>
    /// <param name="arena">In which it was won; the highest one for a gift that wasn't.</param>
    /// <param name="pay">Takes its place, or whatever else the player gives for it.</param>
    /// <param name="onClosed">Runs when the player has seen it all.</param>
    public static void Init(GiftSettings gift, int arena, Action? pay = null, Action? onClosed = null)
    {
        if (UiController.GetPanel<GiftOpeningPopup>(PageName) is not { } popup) return;
        popup.bonusReward = WatchRewardedVideoBlock.IsOffered ? gift.GetAdCard(ProfileManager.Profile) : null;
        popup.onClosed = onClosed;
        popup.Init(OpenedThing.Kind.Of(Enum.Parse<GiftType>(gift.Name)), RewardLedger.OpenGift(gift, arena, pay));
    }

    protected override void OnEnabled()
    {
        bonusCard.Object.SetActive(false);
        base.OnEnabled();
    }

    protected override void OnRewardsShown()
    {
        if (bonusReward is null) Close();
        else StartRoutine(OfferOneMore(bonusReward));
    }

    private IEnumerator OfferOneMore(GiftResourceData reward)
    {
        ClearCards();
        SetCaptionVisible(false);
        bonusCard.Show(reward);
        LightUp((int)reward.Rarity);
        yield return Wait.Seconds(SkipTimeDelay);
        SetCaptionVisible(true);
        yield return Tapped;
        SetCaptionVisible(false);
        Close();
    }
}
