using System.Collections;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Services;
using Tamsel.UI;

namespace Kelthorn.Rewards;

/// <summary>Popup that opens a gift. If adverts are available, it can then offer a bonus card for watching one.</summary>
public sealed class GiftOpeningPopup : RewardOpeningPopup
{
    public const string PageName = "GiftOpeningPopup";

    /// <summary>Delay before the player can decline the bonus card, in seconds.</summary>
    private const float SkipTimeDelay = 5;

    private readonly BonusCard bonusCard;
    private GiftResourceData? bonusReward;
    private Action? onClosed;

    private GiftOpeningPopup(UiController pages) : base(pages, PageName)
    {
        bonusCard = BonusCard.Build(Make, Sheet);
        Closed += () =>
        {
            var callback = onClosed;
            onClosed = null;
            callback?.Invoke();
        };
    }

    private static int HighestArena => ProfileManager.Profile.OpenedArenas.Max();

    public static void Build(UiController pages) => _ = new GiftOpeningPopup(pages);

    /// <summary>Grants the contents of a gift that wasn't won in an arena, and opens the popup.</summary>
    /// <inheritdoc cref="Init(GiftSettings, int, Action?, Action?)"/>
    public static void Open(GiftType gift, Action? pay = null, Action? onClosed = null)
    {
        Init(gift, pay, onClosed);
        UiController.Open(PageName);
    }

    /// <summary>Grants the contents of a gift and opens the popup.</summary>
    /// <inheritdoc cref="Init(GiftSettings, int, Action?, Action?)"/>
    public static void Open(GiftSettings gift, int arena, Action? pay = null, Action? onClosed = null)
    {
        Init(gift, arena, pay, onClosed);
        UiController.Open(PageName);
    }

    /// <summary>
    /// Grants the contents of a gift that wasn't won in an arena, without opening the popup. Open it later to reveal them.
    /// </summary>
    /// <inheritdoc cref="Init(GiftSettings, int, Action?, Action?)"/>
    public static void Init(GiftType gift, Action? pay = null, Action? onClosed = null) =>
        Init(SettingsProvider.GetGiftSettings(gift), HighestArena, pay, onClosed);

    /// <summary>Picks the contents of a gift at random and grants them, without opening the popup. Open it later to reveal them.</summary>
    /// <param name="gift">The gift to open.</param>
    /// <param name="arena">Number of the arena in which the gift was won. For other gifts, pass the highest open arena.</param>
    /// <param name="pay">Called just before the contents are granted, to remove the gift from the profile or charge the player.</param>
    /// <param name="onClosed">Called when the player has seen all cards and the popup has closed.</param>
    public static void Init(GiftSettings gift, int arena, Action? pay = null, Action? onClosed = null)
    {
        if (UiController.GetPanel<GiftOpeningPopup>(PageName) is not { } popup) return;
        popup.bonusReward = WatchRewardedVideoBlock.IsOffered ? gift.GetAdCard(ProfileManager.Profile) : null;
        popup.onClosed = onClosed;
        popup.Init(RewardContainer.Kind.Of(Enum.Parse<GiftType>(gift.Name)), RewardLedger.OpenGift(gift, arena, pay));
    }

    protected override void OnEnabled()
    {
        bonusCard.Object.SetActive(false);
        base.OnEnabled();
    }

    protected override void OnRewardsShown()
    {
        if (bonusReward is null) Close();
        else StartRoutine(OfferBonusCard(bonusReward));
    }

    private IEnumerator OfferBonusCard(GiftResourceData reward)
    {
        ClearCards();
        SetCaptionVisible(false);
        bonusCard.Show(reward);
        LightUp((int)reward.Rarity);
        yield return Wait.Seconds(SkipTimeDelay);
        SetCaptionVisible(true);
        yield return NextClick;
        SetCaptionVisible(false);
        Close();
    }
}
