using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Shop;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Tests;

/// <summary>
/// Sends random input to the menus, often before a transition has finished. Popups also appear at random. Afterwards, the player must be
/// able to return to the home page, and no error may have been logged.
/// </summary>
public class RandomMenuInputTest
{
    private const int ActionCount = 300, MaxStepsHome = 40;

    private static readonly KeyCode[] keys = [KeyCode.Up, KeyCode.Down, KeyCode.Left, KeyCode.Right, KeyCode.Enter, KeyCode.Escape];

    /// <summary>Gamepad button numbers: the four directions, A and B.</summary>
    private static readonly int[] padButtons = [11, 12, 13, 14, 0, 1];

    /// <summary>Events that can happen at any time, without the player's input.</summary>
    private static readonly Action[] interruptions =
    [
        SceneLoader.ReloadStart,                            // for example after another profile was loaded
        static () => OverlayPopupController.I.ShowPopup(OverlayPopupType.NoInternet),
        static () => OverlayPopupController.I.ShowPopup(OverlayPopupType.Error, "Trial"),
        static () => OverlayPopupController.I.ShowPopup(OverlayPopupType.ScheduleEvent),
        static () => OfferManager.ShowPopup(OfferManager.Offers[0], isAutomatic: true),
        static () => ReceiveRewardPopup.ShowReward(new ResourceRewardData(ResourceType.Gems, 20, RarityType.Normal)),
        static () => ProfileManager.AddExperience(2000),
        GameClosedPopup.ShowSoon,
        static () => NotEnoughResPopup.Show(ResourceType.Gems, 100_000),
    ];

    private readonly List<string> errors = [];
    private StartedGame game = null!;

    private static bool IsAtHome =>
        UiController.IsPageShown(BottomMainUI.PageName) && !UiController.HasPopup
        && OverlayPopupController.I.HasNoActivePopup() && !UITransitionEffect.I.IsShown;

    [SetUp]
    public void SetUp()
    {
        errors.Clear();
        GameLogger.LogMessageReceived += RecordError;
        game = new();

        var profile = ProfileManager.Profile;
        (profile.PlayerLevel, profile.PlayerExp, profile.IsStartResourcesReceived) = (12, ProfileManager.GetTotalExpForLevel(12), true);
        foreach (var resource in new[] { ResourceType.Coins, ResourceType.Gems, ResourceType.Dust })
            ProfileManager.SetResource(resource, 30_000, ResourceGainSource.CheatPanel);
        foreach (var chest in new[] { ChestType.Chest1, ChestType.Chest4 }) ChestProfile.AddChestValue(chest, 3, ChestGainSource.Tutorial);
        ProfileManager.SetGiftParams(0, new(nameof(GiftType.Gift3), 3, true, DateTime.MinValue));

        SceneLoader.ReloadStart();
        game.Stage.Run(2);
    }

    [TearDown]
    public void TearDown()
    {
        game.Dispose();
        GameLogger.LogMessageReceived -= RecordError;
    }

    [Test]
    public void RandomInputCausesNoErrorAndNoDeadEnd([Range(1, 3)] int seed)
    {
        var random = new Random(seed);
        for (int i = 0; i < ActionCount; i++)
        {
            if (UiController.IsPageShown(TournamentScreenUI.PageName)) game.Stage.Press(KeyCode.Escape); // this test plays no battles
            else if (random.Next(30) == 0) interruptions[random.Next(interruptions.Length)]();
            else if (random.Next(4) == 0) game.Stage.PressPad(padButtons[random.Next(padButtons.Length)]);
            else if (random.Next(3) == 0) game.Stage.Press(keys[random.Next(keys.Length)]);
            else ClickRandomButton(random);

            game.Stage.Run(random.Next(4) == 0 ? 1.2 : random.NextDouble() * 0.3);
        }

        for (int i = 0; i < MaxStepsHome && !IsAtHome; i++)
        {
            // Some popups can only be closed with their main button. Every fourth step therefore confirms instead of going back.
            bool confirms = i % 4 == 3 && (UiController.HasPopup || !OverlayPopupController.I.HasNoActivePopup());
            if (seed % 2 == 0) game.Stage.PressPad(confirms ? 0 : 1);
            else game.Stage.Press(confirms ? KeyCode.Enter : KeyCode.Escape);
            game.Stage.Run(1.6);
        }
        Assert.That((IsAtHome, string.Join('\n', errors)), Is.EqualTo((true, "")));
    }

    private void ClickRandomButton(Random random)
    {
        Button[] buttons = [.. game.Stage.Stage.FindAll<Button>().Where(static button => EventSystem.Current.CanUse(button))];
        if (buttons.Length > 0) game.Stage.Click(buttons[random.Next(buttons.Length)].Rect);
    }

    private void RecordError(string text, string line, LogLevel level)
    {
        if (level is LogLevel.Error or LogLevel.Exception) errors.Add(line);
    }
}
