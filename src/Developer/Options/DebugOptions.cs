using System.ComponentModel.DataAnnotations;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Services;
using Kelthorn.Shop;
using Kelthorn.Tutorial;
using Morvek.Common;

namespace Kelthorn.Developer;

/// <summary>
/// Developer options for the player's progress, the clock and adverts. Every public member with a <see cref="DisplayAttribute"/> appears in
/// the <see cref="OptionsPanel"/>.
/// </summary>
public sealed class DebugOptions : Script
{
    private const string Purse = "Purse", Progress = "Progress", Clock = "Clock", Items = "Items", Adverts = "Adverts";

    private const int GiftCount = 1000;

    /// <summary>Number of random items that <see cref="LogItemKindShares"/> picks.</summary>
    private const int DrawCount = 1000;

    private static readonly CustomizeItemType[] kinds =
        [CustomizeItemType.Bow, CustomizeItemType.Hat, CustomizeItemType.Glasses, CustomizeItemType.Beard, CustomizeItemType.Sticker];

    private static ProfileData Profile => ProfileManager.Profile;

    [Display(GroupName = Purse)] public ResourceType Resource { get; set; }

    /// <summary>How much of the selected <see cref="Resource"/> the player has.</summary>
    [Display(GroupName = Purse), Range(0, 1_000_000_000), Increment(100)]
    public int Amount
    {
        get => ProfileManager.GetResource(Resource);
        set
        {
            ProfileManager.SetResource(Resource, value, ResourceGainSource.CheatPanel);
            ProfileManager.AskForSave(withCloud: false);
        }
    }

    [Display(GroupName = Progress), Range(1, 1000)]
    public int Level
    {
        get => Profile.PlayerLevel;
        set
        {
            Profile.PlayerLevel = Math.Min(value, ConfigProvider.GetLevelExp().Count);
            Profile.PlayerExp = ProfileManager.GetTotalExpForLevel(Profile.PlayerLevel);
            ProfileManager.AskForSave(withCloud: false);
        }
    }

    [Display(GroupName = Progress), Range(0, 100_000), Increment(50)]
    public int Rating { get => Profile.PointsELO; set => ProfileManager.SetEloPoints(value); }

    /// <summary>
    /// Days added to the game's clock, on top of <see cref="HoursAhead"/>. Useful for testing gifts, seasons and quests. Reset when the
    /// game is closed.
    /// </summary>
    [Display(Name = "Days ahead", GroupName = Clock), Range(0, 1000)]
    public int DaysAhead { get => TimeManager.I.DebugOffset.Days; set => TimeManager.I.DebugOffset = new(value, HoursAhead, 0, 0); }

    /// <summary>Hours added to the game's clock, on top of <see cref="DaysAhead"/>.</summary>
    [Display(Name = "Hours ahead", GroupName = Clock), Range(0, 24)]
    public int HoursAhead { get => TimeManager.I.DebugOffset.Hours; set => TimeManager.I.DebugOffset = new(DaysAhead, value, 0, 0); }

    /// <summary>Whether rewarded adverts fail to load.</summary>
    [Display(Name = "No load", GroupName = Adverts)]
    public bool FailsToLoad { get => AdErrors.SimulateRewardedLoadError; set => AdErrors.SimulateRewardedLoadError = value; }

    /// <summary>Whether rewarded adverts fail to show, even if they have loaded.</summary>
    [Display(Name = "No show", GroupName = Adverts)]
    public bool FailsToShow { get => AdErrors.SimulateRewardedShowError; set => AdErrors.SimulateRewardedShowError = value; }

    /// <summary>Minimum loading time of rewarded adverts, in seconds.</summary>
    [Display(Name = "Load delay", GroupName = Adverts), Range(0, 600)]
    public float LoadDelay { get => AdErrors.RewardedLoadDelay; set => AdErrors.RewardedLoadDelay = value; }

    /// <summary>Whether interstitial adverts, which appear during page transitions, fail to load.</summary>
    [Display(Name = "Unasked: no load", GroupName = Adverts)]
    public bool InterstitialFailsToLoad { get => AdErrors.SimulateInterstitialLoadError; set => AdErrors.SimulateInterstitialLoadError = value; }

    /// <summary>Whether interstitial adverts fail to show, even if they have loaded.</summary>
    [Display(Name = "Unasked: no show", GroupName = Adverts)]
    public bool InterstitialFailsToShow { get => AdErrors.SimulateInterstitialShowError; set => AdErrors.SimulateInterstitialShowError = value; }

    /// <summary>Minimum loading time of interstitial adverts, in seconds.</summary>
    [Display(Name = "Unasked: load delay", GroupName = Adverts), Range(0, 600)]
    public float InterstitialLoadDelay { get => AdErrors.InterstitialLoadDelay; set => AdErrors.InterstitialLoadDelay = value; }

    /// <summary>Rarity of the items that <see cref="LogItemKindShares"/> picks.</summary>
    [Display(GroupName = Items)] public RarityType Rarity { get; set; } = RarityType.Normal;

    [Display(Name = "Skip the tutorial", GroupName = Progress)]
    public void SkipTutorial()
    {
        GameFlow.AbortTutorialStep();
        StartPresents.GiveMissingResources();
        ProfileManager.CompleteTutorial();
        SceneLoader.ReloadStart();
    }

    /// <summary>Plays the current season's intro video. Only works in the menus and while a season is active.</summary>
    [Display(Name = "Film now", GroupName = Progress)]
    public void PlayFilm()
    {
        if (BattlePassManager.IsSeasonActive && SceneLoader.CurrentScene == SceneId.Start)
        {
            UITransitionEffect.I.PlayTransition(static () => BattlePassManager.ShowPreview());
        }
        else
        {
            Terminal.I.Print("The film can only be played in the menus and during a season.");
        }
    }

    [Display(Name = "Open all arrows", GroupName = Progress)]
    public void OpenArrows()
    {
        foreach (var arrow in ConfigProvider.GetCloudArrowConfig().ArrowTypes.Select(static type => type.ArrowType))
            if (ProfileManager.GetArrowLevel(arrow) == 0) ProfileManager.SetArrowLevel(arrow, 1);
        ProfileManager.AskForSave(withCloud: false);
    }

    [Display(Name = "Open all arenas", GroupName = Progress)]
    public void OpenArenas()
    {
        for (int arena = 1; arena <= GlobalValues.ArenaCount; arena++) ProfileManager.OpenArena(arena);
        foreach (var world in Enum.GetValues<Level.World>()) ProfileManager.OpenMap(world);
        ProfileManager.AskForSave(withCloud: false);
    }

    /// <summary>Resets the player's offers and spending history to those of a new player.</summary>
    [Display(Name = "New offers", GroupName = Purse)]
    public void ResetSpendingProfile()
    {
        Profile.SpendingProfile = new();
        Profile.SpendingProfile.NormalizeData();
        OfferManager.Instance.AutoShowPending = true;
        OfferManager.GenerateOffers();
    }

    [Display(Name = "1,000 gifts", GroupName = Purse)]
    public void OpenRandomGifts()
    {
        for (int i = 0; i < GiftCount; i++)
        {
            var gift = SettingsProvider.GetGiftSettings((GiftType)Rnd.Random((int)GiftType.Gift1, (int)GiftType.Gift4 + 1));
            foreach (var card in gift.GetReward(Profile, Rnd.Random(1, 6)))
                ProfileManager.AddResource(card.Type, card.Value, ResourceGainSource.CheatPanel);
        }
        ProfileManager.AskForSave(withCloud: false);
        Terminal.I.Options.ChangeOptionDisplayName(nameof(OpenRandomGifts), "Taken", duration: 2);
    }

    /// <summary>Shows a test notification on the desktop, even while the game is in the foreground.</summary>
    [Display(Name = "Call now", GroupName = Clock)]
    public void ShowTestNotification()
    {
        if (NotificationsManager.IsAvailable)
        {
            NotificationsManager.Instance.ShowNotification(SettingsProvider.GetNotificationSettings().NotificationList[0], isTrial: true);
        }
        else
        {
            Terminal.I.Print("Notifications aren't available on this system.");
        }
    }

    /// <summary>Asks the player to rate the game, even if no rating page is configured.</summary>
    [Display(Name = "Rating now", GroupName = Clock)]
    public void AskForRatingNow() => RatingPrompt.Instance.Ask();

    [Display(Name = "Open all items", GroupName = Items)]
    public void OpenItems()
    {
        ProfileManager.ChangeItems(static () =>
        {
            foreach (var kind in Enum.GetValues<CustomizeItemType>().Except([CustomizeItemType.Dust]))
                foreach (var item in CustomizationItemSettings.Of(kind).GetItems())
                    Profile.CustomizationProfile.GetState(kind, item.BaseType)?.Unlocked = true;
        });
        ProfileManager.AskForSave(withCloud: false);
    }

    /// <summary>
    /// Picks random items of the selected <see cref="Rarity"/> and logs the percentage of each kind, such as hats. Each item is equally
    /// likely.
    /// </summary>
    [Display(Name = "Shares of item kinds", GroupName = Items)]
    public void LogItemKindShares()
    {
        var weights = kinds.ToDictionary(static kind => kind, kind => CustomizationItemSettings.Of(kind).GetItems(Rarity).Count);
        Print($"Number of count {DrawCount}");
        foreach (var drawn in Enumerable.Range(0, DrawCount).CountBy(_ => weights.RandomEnumValueByWeight()).OrderBy(static drawn => drawn.Key))
            Print($"{drawn.Key}: {drawn.Value * 100 / DrawCount}%");

        static void Print(string line)
        {
            GameLogger.Log(line, LogChannel.Bot);
            Terminal.I.Print(line);
        }
    }
}
