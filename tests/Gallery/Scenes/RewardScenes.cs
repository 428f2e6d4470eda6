/*
 * Builds gallery entries for the reward, level-up, royal gift and free presents popups, and for
 * the home page buttons that lead to them. Every entry goes through Show, which starts the menus
 * in one language, then runs an action that opens something, then advances the stage by a chosen
 * number of seconds. That number decides which moment of an animation is captured. ShowRoyal and
 * ShowFreePresents wrap Show for popups that depend on the player's progress: they write to the
 * shared ProfileManager.Profile first and open the popup last, so that it opens with the values of
 * the scene.
 */
using Kelthorn.App;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Tests;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery screenshots of popups that give the player rewards, and of the buttons that open them.</summary>
internal static class RewardScenes
{
    private const double SecondsToHomePage = 4;

    /// <summary>
    /// The second argument is a plain number whose meaning depends on the item type, so the enum
    /// cast here must match CustomizeItemType. Each read of the property creates a new reward.
    /// </summary>
    private static CustomizeRewardData Hat => new(CustomizeItemType.Hat, (int)HatType.HatRobinhood);

    private static CustomizeRewardData Crown => new(CustomizeItemType.Hat, (int)HatType.HatKingCrown);

    private static CustomizeRewardData Mood => new(CustomizeItemType.Emoji, (int)EmojiType.EmojiWisplingHeadshot);

    /// <summary>
    /// Several entries run the same action and differ only in time: level 14 is captured after 1.4,
    /// 3.3 and 5 seconds, and ShowThree after 0.35, 2.4 and 3.5. Changing the length of a popup's
    /// animation therefore means checking these numbers again.
    /// </summary>
    public static readonly IReadOnlyList<Entry> Entries =
    [
        Show("reward", 1.5, static () => ReceiveRewardPopup.ShowReward(Hat, mode: ReceiveRewardMode.ChestMilestone)),
        Show("reward-turning", 0.35, ShowThree),
        Show("reward-three", 2.4, ShowThree),
        Show("reward-three-russian", 3.5, ShowThree, LangType.Ru),
        Show("reward-twice", 3.5, static () =>
        {
            // Granting the crown first makes the popup present a reward that the player already
            // has. The result of the grant is not passed on; the popup receives a newly created
            // crown.
            RewardLedger.Grant([Crown]);
            ReceiveRewardPopup.ShowReward(Crown);
        }),
        Show("reward-mood", 1.6, static () => ReceiveRewardPopup.ShowReward(Mood)),
        Show("level-up", 1.4, static () => LevelUpPopup.ShowLevel(14)),
        Show("level-up-opening", 3.3, static () => LevelUpPopup.ShowLevel(14)),
        Show("level-up-reward", 5, static () => LevelUpPopup.ShowLevel(14)),
        Show("level-up-chest", 5, static () => LevelUpPopup.ShowLevel(2)),
        Show("level-up-world", 5, static () => LevelUpPopup.ShowLevel(15)),
        Show("level-up-world-russian", 5, static () => LevelUpPopup.ShowLevel(15), LangType.Ru),
        Show("level-up-arena-german", 5, static () => LevelUpPopup.ShowLevel(16), LangType.De),
        Show("level-up-coins-russian", 5, static () => LevelUpPopup.ShowLevel(41), LangType.Ru),
        Show("royal-door", 0.5, static () => SetRoyal(3, 3)),
        Show("royal-door-ready", 0.5, static () => SetRoyal(4, 3)),
        Show("royal-door-none", 0.5, static () => SetRoyal(0, 0)),
        ShowRoyal("royal", 2, 3),
        ShowRoyal("royal-ready", 4, 3),
        ShowRoyal("royal-none-german", 0, 0, LangType.De),
        ShowFreePresents("free-presents"),
        ShowFreePresents("free-presents-german", LangType.De),
        ShowFreePresents("free-presents-russian", LangType.Ru),
        ShowFreePresents("free-presents-japanese", LangType.Ja),
        ShowFreePresents("free-presents-taken", hoursSinceLast: 4.3),
        ShowFreePresents("free-presents-taken-german", LangType.De, 4.3),
        ShowFreePresents("free-presents-taken-russian", LangType.Ru, 4.3),
        ShowFreePresents("free-presents-taken-japanese", LangType.Ja, 4.3),
        ShowFreePresents("free-presents-adverts", adverts: 0),
        ShowFreePresents("free-presents-adverts-german", LangType.De, 4.3, 2),
        ShowFreePresents("free-presents-adverts-russian", LangType.Ru, 0, 1),
        ShowFreePresents("free-presents-adverts-all", hoursSinceLast: 4.3, adverts: 4),
        Show("free-presents-purse", 0.8, static () =>
        {
            UiController.Open(RewardADSPopup.PageName);
            foreach (var resource in new[] { ResourceType.Dust, ResourceType.Gems }) ExtraLayerUI.I.ShowTopBarCounter(resource);
        }),
        Show("free-presents-door", 0.5, static () =>
        {
            // Single throws unless exactly one listener has this condition, so the scene fails
            // instead of pointing at the wrong button.
            var door = Stage.Current.FindAll<ConditionTooltipListener>().Single(static it => it.Condition == TooltipCondition.IsAvailableAdsReward).Object;
            // Clears a tooltip that may still be showing, without waiting for it to fade, because
            // the screenshot follows only half a second later.
            UITooltipManager.I.HideCurrentTooltipImmediately();
            UITooltipManager.I.ShowTooltip(door.Get<UITooltipSpot>()!.Id);
        }),
        Show("reward-for-advert", 1.5, static () =>
        {
            // Adverts are switched on before the popup opens, so that it finds them available from
            // the start.
            FakeAdService.EnableAdverts();
            ReceiveRewardExtraAdPopup.ShowReward(new ResourceRewardData(ResourceType.Gems, 20, RarityType.Normal));
        }),
    ];

    private static Entry Show(string name, double seconds, Action show, LangType language = LangType.En) =>
        new(name, () => MenuScenes.Start(language), SecondsToHomePage, stage =>
        {
            show();
            // Time advances only after the action has run, so the seconds count from the opening
            // of the popup, not from the home page.
            stage.Run(seconds);
        });

    /// <summary>
    /// Progress and amount are stored as given, without clamping, so "royal-ready" can pass a
    /// progress of 4 with an amount of 3.
    /// </summary>
    private static Entry ShowRoyal(string name, int progress, int amount, LangType language = LangType.En) => Show(name, 0.8, () =>
    {
        SetRoyal(progress, amount);
        UiController.Open(RoyalGiftOpenPopup.PageName);
    }, language);

    /// <summary>Creates a gallery entry that shows the free presents popup.</summary>
    /// <param name="name">Name of the entry.</param>
    /// <param name="language">Language of the texts.</param>
    /// <param name="hoursSinceLast">
    /// Hours since the player took the most recent free present, or 0 if the next one is available now.
    /// </param>
    /// <param name="adverts">Number of adverts that the player has watched for extra presents, or null to disable adverts.</param>
    private static Entry ShowFreePresents(string name, LangType language = LangType.En, double hoursSinceLast = 0, int? adverts = null) => Show(name, 0.8, () =>
    {
        var profile = ProfileManager.Profile;
        // An argument of 4.3 sets the flag and puts the last present 4 hours and 18 minutes in the
        // past. With 0, the flag is cleared and the time is the present moment.
        profile.TakeNoADSFreeReward = hoursSinceLast > 0;
        profile.RewardFreeLatsReset = TimeManager.UtcNow.AddHours(-hoursSinceLast);
        // Only null skips this block. Zero matches the pattern, so "free-presents-adverts" enables
        // adverts with none watched yet. The five hours below are fixed and do not depend on
        // hoursSinceLast.
        if (adverts is { } watched)
        {
            profile.CurrentProgressRewardADS = watched;
            profile.RewardADSLatsReset = TimeManager.UtcNow.AddHours(-5);
            FakeAdService.EnableAdverts();
        }
        UiController.Open(RewardADSPopup.PageName);
    }, language);

    private static void SetRoyal(int progress, int amount)
    {
        var profile = ProfileManager.Profile;
        profile.CurRoyalGiftProgress = progress;
        profile.CurRoyalGiftAmount = amount;
        // Sent after both values are stored, so that listeners never see a new progress with an
        // old amount. The door scenes open no popup afterwards, so this is their last step before
        // time advances.
        ProfileManager.NotifyChestsChanged();
    }

    /// <summary>
    /// The rewards are granted first, and the popup shows what Grant returns rather than the list
    /// written here.
    /// </summary>
    private static void ShowThree() => ReceiveRewardPopup.ShowRewards(RewardLedger.Grant(
        [new ResourceRewardData(ResourceType.Coins, 500, RarityType.Normal), Crown, new ResourceRewardData(ResourceType.IceShard, 24, RarityType.Rare)]));
}
