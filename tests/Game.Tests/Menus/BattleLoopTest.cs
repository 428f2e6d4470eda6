using System.Numerics;
using System.Text.Json;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Serialization;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Tests.Menus;

/// <summary>
/// Plays complete battles, from the search for an opponent to the return to the home page. Rewards must be credited as soon as a battle is
/// decided, and only once.
/// </summary>
public sealed class BattleLoopTest
{
    private const int Arena = 2, Coins = 100, Rating = 300;

    private string folder = "";
    private StartedGame game = null!;

    public enum Outcome { Won, Lost, Left }

    private static ProfileData Profile => ProfileManager.Profile;

    /// <summary>Profile values that a battle can change.</summary>
    private static (int Coins, int Gems, int Rating, int Experience, int Level, int Played, int Won, int Gifts, bool InProgress) Progress =>
        (ProfileManager.GetResource(ResourceType.Coins), ProfileManager.GetResource(ResourceType.Gems),
            Profile.PointsELO, Profile.PlayerExp, Profile.PlayerLevel, Profile.NumOfPlayedBattles, Profile.NumOfWonBattle,
            Profile.NewGifts.Count + Profile.GiftParams.Count(static gift => !gift.IsEmpty), Profile.BattleInProgress);

    [SetUp]
    public void SetUp()
    {
        folder = Directory.CreateTempSubdirectory("kelthorn-loop-").FullName;
        game = new(dataFolder: folder);
    }

    [TearDown]
    public void TearDown()
    {
        MultiplayerStuff.End();
        game.Dispose();
        SafeFile.DeleteFolder(folder);
    }

    [TestCase(Outcome.Won, false)]
    [TestCase(Outcome.Won, true)]
    [TestCase(Outcome.Lost, false)]
    [TestCase(Outcome.Left, true)]
    public void RewardsAreCreditedExactlyOnce(Outcome outcome, bool closesGame)
    {
        var (arena, experience, played, won) = Prepare();
        StartBattle();
        Assert.That(
            Progress,
            Is.EqualTo((Coins - arena.CoinsEntry, 0, Rating - 25, experience, 1, played, won, 0, true)),
            "an undecided battle counts as lost");

        EndBattle(outcome);
        var expected = outcome == Outcome.Won
            ? (Coins - arena.CoinsEntry + arena.CoinsReward, arena.GemsReward, Rating + 25,
                experience + arena.GetExpReward(true), Profile.PlayerLevel, played + 1, won + 1, 1, false)
            : (Coins - arena.CoinsEntry, 0, Rating - 25,
                experience + arena.GetExpReward(false), Profile.PlayerLevel, played + 1, won, 0, false);
        Assert.That(Progress, Is.EqualTo(expected), "the profile changes as soon as the battle is decided");

        if (closesGame) Restart();
        else CloseResult(outcome);
        Assert.That(Progress, Is.EqualTo(expected));
    }

    [TestCase(4, true)]
    [TestCase(5, false)]
    public void TheFifthBattleIsReportedAsAMilestone(int battlesBefore, bool isMilestone)
    {
        Prepare();
        Profile.NumOfPlayedBattles = battlesBefore;
        StartBattle();
        EndBattle(Outcome.Won);
        game.Stage.Run(0.2);
        string log = File.ReadAllText(Path.Combine(folder, "analytics.log"));
        Assert.That(
            (log.Contains("af_battle_start"), log.Contains("af_battle_finish"), log.Contains("af_completed_battles_")),
            Is.EqualTo((true, true, isMilestone)));
    }

    [Test]
    public void ClosingTheGameLosesTheBattle()
    {
        var (arena, experience, played, won) = Prepare();
        StartBattle();
        var popups = new List<OverlayPopupType>();
        OverlayPopupController.PopupShown += popups.Add;
        Restart();
        Assert.That(Progress, Is.EqualTo((Coins - arena.CoinsEntry, 0, Rating - 25, experience, 1, played, won, 0, false)));
        Restart();
        OverlayPopupController.PopupShown -= popups.Add;
        Assert.That(popups, Is.EqualTo([OverlayPopupType.LeftDuel]), "one popup explains the defeat");
    }

    /// <summary>The player has also played on another computer, whose save arrives during the duel.</summary>
    [Test]
    public void TheChoiceBetweenTwoSavesWaitsForTheResultOfTheDuel()
    {
        string cloud = Directory.CreateDirectory(Path.Combine(folder, "cloud")).FullName;
        File.WriteAllText(Path.Combine(folder, "client.json"), JsonSerializer.Serialize(new { CloudFolder = cloud }));
        Restart();
        Prepare();
        var otherProfile = Profile.ToBytes().FromBytes<ProfileData>();
        otherProfile.Lineage.AddGain();

        StartBattle();
        var saving = SaveProvider.Save(withCloud: true);
        game.Stage.Await(() => saving.IsCompleted, "otherwise, this save would overwrite the other computer's");
        File.WriteAllBytes(Path.Combine(cloud, SaveDataTransfer.CloudFileName), SavedProfile.Encode(otherProfile));

        EndBattle(Outcome.Won);
        CloseResult(Outcome.Won);
        game.Stage.Await(() =>
        {
            if (saving.IsCompleted) saving = SaveProvider.Save(withCloud: true);        // if the cloud folder responded too slowly, the next save tries again
            return SaveDataTransfer.I.IsChoosing;
        });
    }

    [Test]
    public void QuestsCountOnlyThePlayersOwnShots()
    {
        game.Stage.Run(1.1);
        var slot = Profile.QuestsProfile.DailyQuestsSlots.First(static slot => slot.isFreeSlot);
        slot.SetQuest(SettingsProvider.GetQuestSettings().GetQuestByType(QuestType.EmptyShot));
        Profile.QuiverSlots = [];
        Prepare();

        StartBattle();
        Shoot();
        Assert.That(game.Stage.RunUntil(static () => !RoundController.I.GetCurrentArcher().IsPlayer, 30));
        Assert.That(game.Stage.RunUntil(static () => RoundController.I.GetCurrentArcher().IsPlayer, 60));
        Assert.That(slot.currentProgress, Is.EqualTo(1));

        BpProgressVersusScreen.Snapshot.QuestComparison();
        var entry = BpProgressVersusScreen.Snapshot.Snapshot.First(before => before.questStorageData == slot.questStorageData);
        Assert.That(BpProgressVersusScreen.Snapshot.Comparisons, Does.Contain(new QuestProgressEntry(entry, 1)));
    }

    /// <summary>A bot is found so quickly that the player can't read the hint during the search.</summary>
    [Test]
    public void TheLoadingPageRepeatsTheHintOfTheSearch()
    {
        VersusScreen.SetEntry(Arena, VersusScreen.State.Searching);
        UiController.ChangeScreen(VersusScreen.PageName);
        string hint = ReadHint();
        Assert.That(game.Stage.RunUntil(() => game.Scene == nameof(SceneId.Round)));
        Assert.That(ReadHint(), Is.EqualTo(hint));

        UITransitionEffect.I.Hide();
        game.Stage.Run(2);
        UITransitionEffect.I.Show(withLoading: true);
        game.Stage.Run(1);
        Assert.That(ReadHint(), Is.Not.EqualTo(hint));
    }

    /// <summary>
    /// Sets up a player whose battles count towards their rating. Returns the arena's reward settings and the player's statistics before
    /// the battle.
    /// </summary>
    private static (ArenaRewardSettings Arena, int Experience, int Played, int Won) Prepare()
    {
        Profile.NumOfPlayedBattles = SettingsProvider.GetMatchMakingSettings().ELOfreeBattles;
        (Profile.PointsELO, Profile.ResourcesValue[ResourceType.Coins], Profile.ResourcesValue[ResourceType.Gems]) = (Rating, Coins, 0);
        return (SettingsProvider.GetArenaRewardSettings(Arena), Profile.PlayerExp, Profile.NumOfPlayedBattles, Profile.NumOfWonBattle);
    }

    /// <summary>Returns the loading hint that is currently visible.</summary>
    private string ReadHint()
    {
        var hints = Enumerable.Range(1, LoadingHintPicker.Count).Select(static number => Localization.Get($"lbl_hint_{number}")).ToArray();
        return game.Stage.Stage.FindAll<Label>().Single(label => hints.Contains(label.Text)).Text;
    }

    private void StartBattle()
    {
        game.Stage.Stage.Scenes.Register(nameof(SceneId.Round), RoundScene.Build);
        VersusScreen.SetEntry(Arena, VersusScreen.State.Searching);
        UiController.ChangeScreen(VersusScreen.PageName);
        Assert.That(game.Stage.RunUntil(static () => RoundController.Exists && RoundController.I.IsStarted, 60), "the battle doesn't start");
    }

    /// <summary>Waits for the player's turn and shoots into the ground with the mouse.</summary>
    private void Shoot()
    {
        Assert.That(game.Stage.RunUntil(
            static () => RoundController.I.GetPlayerArcher() is { Body.IsReady: true } archer && archer == RoundController.I.GetCurrentArcher(), 60));
        game.Stage.Run(0.5);
        Vector2 hand = new(900, 500), direction = new(-40, -320);
        game.Stage.Drag(hand, hand + direction);
    }

    private static void EndBattle(Outcome outcome)
    {
        var player = RoundController.I.GetArcherByLocation(MultiplayerStuff.I.OwnLocation);
        if (outcome == Outcome.Left) RoundController.I.LeaveBattle();
        else TurnControllerSlave.I.OnFinal(outcome == Outcome.Won ? player.Side : player.OpponentSide, "", showText: true);
    }

    /// <summary>Saves and restarts the game, as if the player had closed the window and opened the game again.</summary>
    private void Restart()
    {
        game.Stage.Run(0.5);
        Assert.That(game.Application.Save().Wait(TimeSpan.FromSeconds(20)));
        game.Dispose();
        game = new(dataFolder: folder);
    }

    private void CloseResult(Outcome outcome)
    {
        Assert.That(game.Stage.RunUntil(() => game.Application.IsFirstPageShown));
        Assert.That(VersusScreen.EntryState, Is.EqualTo(outcome == Outcome.Won ? VersusScreen.State.Win : VersusScreen.State.Lose));
        Assert.That(UiController.IsPageShown(VersusScreen.PageName));
        game.Stage.Run(1);

        game.Stage.Press(KeyCode.Escape);                   // skip the animation
        game.Stage.Run(1);
        game.Stage.Press(KeyCode.Escape);                   // return to the home page
        Assert.That(game.Stage.RunUntil(static () => UiController.IsPageShown(BottomMainUI.PageName)));
        game.Stage.Run(5);
    }
}
