/*
 * Plays a battle to its end and checks whether the rating popup then appears, and in a second test
 * what the popup's button does. Each test calls Start first, which puts a wrapper with the chosen
 * rating page into the static SettingsProvider.Source before the game is created, and then
 * prepares the profile. End puts the earlier source back, so that later tests don't inherit the
 * wrapper.
 */
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Tests.Menus;

/// <summary>Tests when players are asked to rate the game on a web page.</summary>
public sealed class RatingTest
{
    private const string Page = "https://example.org/rate";

    /// <summary>
    /// Read when the test class is constructed, before Start can replace the source, so it holds
    /// the unwrapped settings.
    /// </summary>
    private readonly ISettingsSource originalSettings = SettingsProvider.Source;
    private StartedGame game = null!;

    private static ProfileData Profile => ProfileManager.Profile;

    /// <summary>
    /// The pattern is false both for a popup that is null and for one that exists but isn't active.
    /// </summary>
    private static bool IsPopupShown => OverlayPopupController.I.GetPopup(OverlayPopupType.Rating) is { IsActive: true };

    [TearDown]
    public void End()
    {
        SettingsProvider.Source = originalSettings;
        MultiplayerStuff.End();
        game.Dispose();
    }

    /// <summary>
    /// Only a win together with a page address leads to a request. The other two cases each take
    /// away one of these conditions.
    /// </summary>
    [TestCase(Page, true, true)]
    [TestCase(Page, false, false)]
    [TestCase("", true, false)]
    public void OnlyWinnersAreAskedAndOnlyIfThereIsARatingPage(string page, bool wins, bool isAsked)
    {
        Start(page);
        game.Stage.Stage.Scenes.Register(nameof(SceneId.Round), RoundScene.Build);
        VersusScreen.SetEntry(1, VersusScreen.State.Searching);
        UiController.ChangeScreen(VersusScreen.PageName);
        // Exists is tested first, so that the controller isn't used before there is one.
        Assert.That(game.Stage.RunUntil(static () => RoundController.Exists && RoundController.I.IsStarted, 60));

        var player = RoundController.I.GetArcherByLocation(MultiplayerStuff.I.OwnLocation);
        TurnControllerSlave.I.OnFinal(wins ? player.Side : player.OpponentSide, "", showText: true);
        Assert.That(game.Stage.RunUntil(() => game.Application.IsFirstPageShown));
        Assert.That(IsPopupShown, Is.False, "the request doesn't cover the result");

        for (int i = 0; i < 2; i++)                         // skips the animation, then returns to the home page
        {
            game.Stage.Run(1);
            game.Stage.Press(KeyCode.Escape);
        }
        // The wait matters for the negative cases too: without it, a missing popup could just be a
        // late one.
        game.Stage.Run(6);
        Assert.That((IsPopupShown, Profile.RatingPopupShown), Is.EqualTo((isAsked, isAsked ? 1 : 0)));
    }

    [Test]
    public void OpeningTheRatingPageClosesThePopupAndKeepsTheGems()
    {
        Start(Page);
        int gems = ProfileManager.GetResource(ResourceType.Gems);
        RatingPrompt.Instance.Ask();
        game.Stage.Run(1);
        var rateButton = OverlayPopupController.I.GetPopup(OverlayPopupType.Rating)!.Object.GetAllInChildren<Button>()
            .Single(static button => button.Object.GetInChildren<Label>()?.Text == "Rate the game");
        // The second submit checks that a repeated press doesn't pay again: with 50 gems before,
        // the total must be 60, not 70.
        rateButton.OnSubmit();
        rateButton.OnSubmit();
        game.Stage.Run(3);
        Assert.That((game.Stage.Stage.Platform.OpenedAddress, Profile.RatingPopupApply, IsPopupShown), Is.EqualTo((Page, true, false)));
        Assert.That(ProfileManager.GetResource(ResourceType.Gems), Is.EqualTo(gems + 10));
    }

    private void Start(string page)
    {
        SettingsProvider.Source = new SettingsWithRatingPage(originalSettings, page);
        game = new();
        Profile.IsStartResourcesReceived = true;
        SaveProvider.SaveViewedSeasonIndex(int.MaxValue);
        Profile.ResourcesValue[ResourceType.Coins] = 1000;
        // The player is at the start of a level, so that no level-up page appears after the battle.
        (Profile.PlayerLevel, Profile.PlayerLevelReward, Profile.PlayerExp) = (5, 5, ProfileManager.GetTotalExpForLevel(5));
    }

    /// <summary>Wraps the game's settings and replaces the address of the rating page.</summary>
    private sealed class SettingsWithRatingPage(ISettingsSource originalSettings, string page) : ISettingsSource
    {
        /// <summary>
        /// The copy made by "with" leaves the wrapped source's record unchanged. The cast goes
        /// through SettingsRecord because C# has no direct conversion from SupportSettings to T.
        /// Other types, and null, come straight from the wrapped source.
        /// </summary>
        public T? Get<T>(string path) where T : SettingsRecord =>
            originalSettings.Get<T>(path) is SupportSettings support ? (T)(SettingsRecord)(support with { RatingPage = page }) : originalSettings.Get<T>(path);
    }
}
