/*
 * Tests the royal gift, which is unlocked by winning duels and limited by a stock that refills
 * after a waiting time. Duels aren't played: a helper records their result through the battle
 * ledger, which moves the progress bar. Opening a gift takes one from the stock and empties the
 * bar.
 */
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Tamsel.UI;

namespace Kelthorn.Tests;

public class RoyalGiftTest
{
    private StartedGame game = null!;

    private static ProfileData Profile => ProfileManager.Profile;

    private static QuestSettings Settings => SettingsProvider.GetQuestSettings();

    [SetUp]
    public void Start()
    {
        game = new();
        game.Stage.Run(1.2);
    }

    [TearDown]
    public void End()
    {
        // A pending mode is static and would carry over into the next test.
        BattleHandover.PendingGameMode = null;
        game.Dispose();
    }

    [Test]
    public void WonDuelsFillTheBarThatUnlocksARoyalGift()
    {
        Assert.That((Profile.CurRoyalGiftAmount, Profile.CurRoyalGiftProgress), Is.EqualTo((Settings.RoyalGiftAmount, 0)));

        // The loop starts at 1 and stops one win short of a full bar. With a bar of 5 that is four
        // wins, so a wrongly counted defeat or friendly duel would complete it.
        for (int i = 1; i < Settings.RoyalGiftProgressBar; i++) FinishDuel(isWon: true);
        FinishDuel(isWon: false);
        FinishDuel(isWon: true, GameMode.WithFriendOnline);
        Assert.That(QuestManager.IsRoyalGiftReady, Is.False, "defeats and duels with friends don't count");
        FinishDuel(isWon: true);
        // This win is one too many and must not push the progress beyond the end of the bar.
        FinishDuel(isWon: true);
        Assert.That((QuestManager.IsRoyalGiftReady, Profile.CurRoyalGiftProgress), Is.EqualTo((true, Settings.RoyalGiftProgressBar)));

        UiController.Open(RoyalGiftOpenPopup.PageName);
        game.Stage.Run(0.5);
        int before = Profile.ResourcesValue.Values.Sum();
        // The key is only pressed here and released later, so the checks in between see the state
        // while it is held. Stock, bar and resources must have changed by then, before the cards
        // are revealed.
        game.Stage.Run(0.1, new InputEvent.Key(KeyCode.Enter, true));
        Assert.That((Profile.CurRoyalGiftAmount, Profile.CurRoyalGiftProgress), Is.EqualTo((Settings.RoyalGiftAmount - 1, 0)));
        Assert.That(Profile.ResourcesValue.Values.Sum(), Is.GreaterThan(before));
        game.Stage.Run(0.1, new InputEvent.Key(KeyCode.Enter, false));

        // The number of key presses depends on the cards drawn, so Escape is repeated until the
        // popup is back. The limit of 20 turns a missing popup into a failure instead of an
        // endless loop.
        for (int i = 0; i < 20 && !UiController.IsPageOpen(RoyalGiftOpenPopup.PageName); i++)
        {
            game.Stage.Press(KeyCode.Escape, 0.3);
        }
        Assert.That(UiController.IsPageOpen(RoyalGiftOpenPopup.PageName), "the popup returns and shows the next gift");
    }

    [TestCase(-1, 0, TestName = "No new gifts are available before the reset")]
    [TestCase(1, 3, TestName = "New gifts are available after the reset")]
    [TestCase(-5000, 0, TestName = "If the clock is set back, the wait starts again")]
    public void NewGiftsAreAvailableAfterTheReset(int minutesAfterReset, int expectedGifts)
    {
        Profile.CurRoyalGiftAmount = 0;
        // A value of 1 puts the last reset one minute further back than the waiting time, and -1
        // leaves one minute to wait. -5000 stands for a reset time far ahead of the clock.
        Profile.RoyalQuestLastReset = TimeManager.UtcNow.AddMinutes(-Settings.RoyalGiftResetTimer - minutesAfterReset);
        game.Stage.Run(1.2);
        Assert.That(Profile.CurRoyalGiftAmount, Is.EqualTo(expectedGifts));
        // Even with a reset time in the future, the wait shown may not exceed one full period.
        Assert.That(QuestManager.TimeToNextRoyalGift, Is.LessThanOrEqualTo(TimeSpan.FromMinutes(Settings.RoyalGiftResetTimer)));
    }

    /// <summary>Records the result of a duel without playing it.</summary>
    /// <param name="isWon">Whether the player wins.</param>
    /// <param name="mode">Game mode of the duel, or null for an ordinary duel.</param>
    private static void FinishDuel(bool isWon, GameMode? mode = null)
    {
        // The result goes to both the versus screen and the ledger, and the two must agree. The
        // mode has to be set before the ledger begins the battle.
        VersusScreen.SetEntry(1, isWon ? VersusScreen.State.Win : VersusScreen.State.Lose);
        BotMatch.Prepare(botLevel: 1);
        BattleHandover.PendingGameMode = mode;
        BattleLedger.Begin();
        BattleLedger.Settle(isWon);
    }
}
