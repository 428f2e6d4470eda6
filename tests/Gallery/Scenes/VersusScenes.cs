using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Tests;
using Kelthorn.Texts;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Gallery.Scenes;

/// <summary>
/// Gallery screenshots of the versus page, which is shown before and after a battle, and of the popups for duels with a friend.
/// </summary>
internal static class VersusScenes
{
    private const double SecondsToHomePage = 4;

    /// <summary>Maximum time to wait for an opponent, in seconds.</summary>
    private const double SearchTimeout = 12;

    public static readonly IReadOnlyList<Entry> Entries =
    [
        ShowSearch("searching", 3),
        ShowSearch("searching-german", 7, LangType.De),
        ShowSearch("searching-japanese", 5, LangType.Ja),
        ShowFriendSearch("searching-friend"),
        ShowFriendSearch("searching-friend-russian", LangType.Ru),
        ShowPopup("friend-code", InviteBattleFriendPopup.PageName),
        ShowPopup("friend-code-german", InviteBattleFriendPopup.PageName, LangType.De),
        ShowPopup("friend-code-russian", InviteBattleFriendPopup.PageName, LangType.Ru),
        ShowPopup("friend-code-japanese", InviteBattleFriendPopup.PageName, LangType.Ja),
        ShowPopup("friend-gone", GameClosedPopup.PageName),
        ShowPopup("friend-gone-german", GameClosedPopup.PageName, LangType.De),
        ShowPopup("friend-gone-russian", GameClosedPopup.PageName, LangType.Ru),
        ShowPopup("friend-gone-japanese", GameClosedPopup.PageName, LangType.Ja),
        ShowOpponent("versus", 1),
        ShowOpponent("versus-russian", 4, LangType.Ru),
        ShowOpponent("versus-arrows", 3, seconds: 4.2, setUp: static () =>
        {
            var profile = ProfileManager.Profile;
            QuiverScenes.FillQuiver();
            profile.QuiverSlots.Add(new(ArrowheadType.Empty, QuiverSlotType.Random));
            profile.ArrowLevels[ArrowheadType.Empty] = 12;
            profile.NumOfPlayedBattles = 20;                // in the first battles, a bot has the same arrows as the player
        }),
        ShowResult("won", 5, isWon: true),
        ShowResult("won-german", 2, isWon: true, LangType.De),
        ShowResult("won-russian", 8, isWon: true, LangType.Ru),
        ShowResult("won-advert", 5, isWon: true, hasAdverts: true),
        ShowResult("lost-advert-german", 8, isWon: false, LangType.De, hasAdverts: true),
        ShowFirstResult("won-new-level", isWon: true),
        ShowFirstResult("lost-first", isWon: false),
        ShowFirstResult("won-new-level-russian", isWon: true, LangType.Ru),
        ShowGift("won-gift", 2.9, hasFreeSlot: true),
        ShowGift("won-gift-burns", 3.05, hasFreeSlot: false),
        ShowResult("lost-poor", 8, isWon: false, play: static stage =>
        {
            ProfileManager.SetResource(ResourceType.Coins, 3, ResourceGainSource.CheatPanel);
            stage.Run(5);
            MenuScenes.Click(stage, static button => button.Object.Name == Localization.Get("lbl_again"));
        }),
        ShowResult("lost", 2, isWon: false),
        ShowResult("lost-japanese", 1, isWon: false, LangType.Ja),
    ];

    /// <summary>Records the result of a battle against a bot, so that the versus page shows this result when it opens.</summary>
    public static void EndBattle(bool isWon, int arena = 3)
    {
        ProfileManager.Profile.NumOfPlayedBattles = 20;
        VersusScreen.SetEntry(arena, isWon ? VersusScreen.State.Win : VersusScreen.State.Lose);
        BotMatch.Prepare();
        BattleLedger.Begin();
        MultiplayerStuff.I.CoinStake = 0;                   // the entry fee has been paid
        BattleLedger.Settle(isWon);
    }

    private static Entry ShowSearch(string name, int arena, LangType language = LangType.En) =>
        new(name, () => MenuScenes.Start(language), SecondsToHomePage, stage => OpenSearch(stage, arena, 1.2));

    /// <summary>Creates a gallery entry that shows the player waiting for a friend, who never joins.</summary>
    private static Entry ShowFriendSearch(string name, LangType language = LangType.En) =>
        new(name, () => MenuScenes.Start(language), SecondsToHomePage, static stage =>
        {
            VersusScreen.SetFriendEntry("40721835");
            UiController.ChangeScreen(VersusScreen.PageName);
            stage.Run(1.2);
        });

    private static Entry ShowPopup(string name, string popup, LangType language = LangType.En) =>
        new(name, () => MenuScenes.Start(language), SecondsToHomePage, stage =>
        {
            Rnd.Seed(5);
            UiController.Open(popup);
            stage.Run(0.6);
        });

    /// <summary>Creates a gallery entry that shows both players after the search has found an opponent.</summary>
    /// <param name="name">Name of the entry.</param>
    /// <param name="arena">Arena in which the battle will take place, numbered from 1.</param>
    /// <param name="language">Language of the texts.</param>
    /// <param name="seconds">Time from finding the opponent until the screenshot, in seconds.</param>
    /// <param name="setUp">Changes the player's profile before the search.</param>
    private static Entry ShowOpponent(string name, int arena, LangType language = LangType.En, double seconds = 2.2, Action? setUp = null) =>
        new(name, () => MenuScenes.Start(language), SecondsToHomePage, stage =>
        {
            setUp?.Invoke();
            OpenSearch(stage, arena, 0.5);
            stage.RunUntil(static () => MultiplayerStuff.Exists, SearchTimeout);
            stage.Run(seconds);
        });

    /// <summary>Creates a gallery entry that shows the result of a battle.</summary>
    /// <param name="name">Name of the entry.</param>
    /// <param name="arena">Arena in which the battle took place, numbered from 1.</param>
    /// <param name="isWon">Whether the player has won.</param>
    /// <param name="language">Language of the texts.</param>
    /// <param name="play">
    /// Simulates the player's actions on the page. If null, the entry waits until the complete result is visible.
    /// </param>
    /// <param name="hasAdverts">Whether adverts are available.</param>
    private static Entry ShowResult(
        string name,
        int arena,
        bool isWon,
        LangType language = LangType.En,
        Action<HeadlessStage>? play = null,
        bool hasAdverts = false) =>
        new(name, () => MenuScenes.Start(language), SecondsToHomePage, stage =>
        {
            if (hasAdverts) FakeAdService.EnableAdverts();
            EndBattle(isWon, arena);
            UiController.ChangeScreen(VersusScreen.PageName);
            if (play is null) stage.Run(5);
            else play(stage);
        });

    /// <summary>Creates a gallery entry that shows the gift for a victory. If no gift slot is free, the gift is lost.</summary>
    private static Entry ShowGift(string name, double seconds, bool hasFreeSlot) => new(name, static () => MenuScenes.Start(), SecondsToHomePage, stage =>
    {
        if (!hasFreeSlot) ProfileManager.SetGiftParams(3, new(nameof(GiftType.Gift1), 1, false, DateTime.MinValue));
        EndBattle(isWon: true, 2);
        UiController.ChangeScreen(VersusScreen.PageName);
        stage.Run(seconds);
    });

    /// <summary>
    /// Creates a gallery entry that shows the result of a new player's first battle. A victory raises the player to level 2.
    /// </summary>
    private static Entry ShowFirstResult(string name, bool isWon, LangType language = LangType.En) =>
        new(name, () => MenuScenes.Start(language), SecondsToHomePage, stage =>
        {
            var profile = ProfileManager.Profile;
            profile.PlayerLevel = 1;
            profile.PlayerExp = isWon ? ProfileManager.GetTotalExpForLevel(2) - 8 : 0;
            VersusScreen.SetEntry(1, isWon ? VersusScreen.State.Win : VersusScreen.State.Lose);
            BotMatch.Prepare();
            BattleLedger.Begin();

            var lessons = (profile.CurrentTutorStep, profile.IsTutorCompleted);
            (profile.CurrentTutorStep, profile.IsTutorCompleted) = (0, false); // during the tutorial, a defeat gives no experience
            BattleLedger.Settle(isWon);
            (profile.CurrentTutorStep, profile.IsTutorCompleted) = lessons;

            UiController.ChangeScreen(VersusScreen.PageName);
            stage.Run(5);
        });

    private static void OpenSearch(HeadlessStage stage, int arena, double seconds)
    {
        VersusScreen.SetEntry(arena, VersusScreen.State.Searching);
        UiController.ChangeScreen(VersusScreen.PageName);
        stage.Run(seconds);
    }
}
