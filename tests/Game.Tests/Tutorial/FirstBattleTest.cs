/*
 * Runs a new player's battle with the training dummy through the real game on a simulated stage,
 * feeding it input from a mouse, a keyboard or a gamepad. SetUp opens the game at the tutorial's
 * first step and returns once the player may act; TearDown closes it. The tests cover the full
 * lesson, its instructions, skipping, restarting, and whether the dotted trajectory agrees with
 * the arrow. Time only passes when a helper advances the stage, so each input is followed by a run
 * long enough for the game to react.
 */
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Tutorial;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Tests;

/// <summary>Tests a new player's first battle, against the training dummy.</summary>
public sealed class FirstBattleTest
{
    /// <summary>
    /// Numbers by which the simulated gamepad events name buttons and axes. They are passed on
    /// unchanged, so they have to match the engine's numbering.
    /// </summary>
    private const int ButtonA = 0, ButtonX = 2, StickX = 0, StickY = 1, Trigger = 5;

    /// <summary>Aim that hits the training dummy at full draw without wind, from 0 (straight down) to 1 (straight up).</summary>
    private const float Aim = 0.59f;

    /// <summary>
    /// Aim that hits the training dummy at full draw against a headwind of strength 5, from 0 (straight down) to 1 (straight up).
    /// </summary>
    private const float AimInWind = 0.605f;

    /// <summary>
    /// Created for each test and disposed of after it, so no battle carries over to the next test.
    /// </summary>
    private StartedGame game = null!;

    private static Archer Player => RoundController.I.GetArcher(Side.Left, 0);

    /// <summary>
    /// Fetches the archer from the current round each time. After a restart this is a new object,
    /// so keep a copy if you need to compare it with the earlier one.
    /// </summary>
    private static Archer Dummy => RoundController.I.GetArcher(Side.Right, 0);

    private static PlayerPanel Panel => RoundUI.I.GetPlayerPanel(Player);

    /// <summary>
    /// Stays at 0 during this battle, becomes 1 after a victory and must be above 0 after skipping.
    /// </summary>
    private static int CurrentStep => ProfileManager.Profile.CurrentTutorStep;

    [SetUp]
    public void SetUp()
    {
        game = new(TutorialStepId.step_1_doll_fight, start: static application => application.Start());
        AwaitTurn();
    }

    [TearDown]
    public void TearDown() => game.Dispose();

    /// <summary>The player follows the tutorial and hits the training dummy with both arrows.</summary>
    [Test]
    public void TheDummyIsDefeatedWithinAMinute([Values("mouse", "keys and mouse", "pad")] string device)
    {
        // Only the gamepad needs its own way of shooting; the other two devices share the mouse.
        bool hasPad = device == "pad";
        // Measured in game time, so the limit of 60 seconds doesn't depend on how fast the test
        // machine is.
        float startTime = Time.Now;

        // Tries to shoot too early on purpose. If the tutorial allowed it, the dummy would lose
        // some of its 20 health or the player would be aiming.
        Shoot(Aim);
        Assert.That((Dummy.Health.Current, Player.IsAiming), Is.EqualTo((20, false)), "the player can't shoot before looking at the whole field");
        // The first thing to press is the zoom, which must end without further input during the
        // 3.5 seconds below.
        PressTarget();
        Assert.That(Panel.Zoom!.IsZoomed);
        game.Stage.Run(3.5);
        Assert.That((Panel.Zoom.IsZoomed, Panel.AreArrowsShown), Is.EqualTo((false, true)));

        // The key must not open the choice of arrows yet, whichever device is being tested.
        PressKey(KeyCode.Tab);
        Assert.That(Panel.Arrows!.IsOpen, Is.False, "the player can't change the arrow for the first shot");
        Shoot(Aim);
        AwaitTurn();
        // The dummy must be hurt but still standing, as the lesson needs a second shot. That shot
        // meets a wind of -5, against the player, and so is aimed a little higher: 0.605 instead
        // of 0.59.
        Assert.That((Dummy.Health.Current is > 0 and < 20, PlayTerms.I.GetWind()), Is.EqualTo((true, -5)));

        // Two presses in a row follow the guide to the Shard arrow. The wait after them ends only
        // when the archer holds it and can shoot.
        PressTarget();
        PressTarget();
        Assert.That(game.Stage.RunUntil(static () => Player.CurrentArrowhead == ArrowheadType.Shard && Player.Body.IsReady, 5));
        game.Stage.Run(0.5);
        Shoot(AimInWind);

        // The step changes some time after the hit, so wait for it before checking the dummy and
        // the time.
        Assert.That(game.Stage.RunUntil(static () => CurrentStep == 1, 20));
        Assert.That((Dummy.IsDead, Time.Now - startTime < 60), Is.EqualTo((true, true)));
        AwaitHomePage();

        // Does what the guide asks for. The pad and Enter act without a position, while the mouse
        // has to click the centre of the target, converted from world coordinates to pixels. The
        // short run beforehand gives the guide time to settle on its target.
        void PressTarget()
        {
            game.Stage.Run(0.5);
            if (hasPad) PressPad(ButtonA);
            if (device.StartsWith("keys", StringComparison.Ordinal)) PressKey(KeyCode.Enter);
            if (device != "mouse") return;
            var position = Canvas.ToPixels(TutorialGuide.Current!.Target!.GetWorldRect().Center.To_XYz(0));
            game.Stage.Click(position, 0.4);
        }

        void Shoot(float aim)
        {
            if (!hasPad)
            {
                // Keyboard players come this way too, since they also draw with the mouse.
                ReleaseArrow(Draw(aim, pull: 1));
                return;
            }
            // The stick is held in the direction of the shot, not pulled back like the mouse. Its
            // vertical value is negated because that axis points the other way.
            var direction = Angles.Direction(MathUtils.AimToAngle(aim, towardRight: true));
            game.Stage.Run(
                1,
                new InputEvent.PadAxis(0, StickX, direction.X), new InputEvent.PadAxis(0, StickY, -direction.Y), new InputEvent.PadAxis(0, Trigger, 1));
            // The button shoots while stick and trigger are still held, so they may only return to
            // zero afterwards.
            PressPad(ButtonX);
            game.Stage.Run(0.5, new InputEvent.PadAxis(0, StickX, 0), new InputEvent.PadAxis(0, StickY, 0), new InputEvent.PadAxis(0, Trigger, 0));
        }
    }

    /// <summary>Keyboard players draw the bow with the mouse, so they shouldn't see the gamepad instructions.</summary>
    [Test]
    public void OnlyGamepadPlayersSeeGamepadInstructions()
    {
        game.Stage.Run(0.5);
        PressKey(KeyCode.Enter);
        game.Stage.Run(3.5);
        // These keys move the focus, so that it is visible in the check below. The instructions
        // must depend on the device last used and not on whether focus is shown.
        PressKey(KeyCode.Escape);
        PressKey(KeyCode.Down);
        PressKey(KeyCode.Enter);
        game.Stage.Run(0.5);

        Assert.That((EventSystem.Current.ShowsFocus, AreInstructionsShown()), Is.EqualTo((true, false)));
        PressPad(ButtonA);
        Assert.That(AreInstructionsShown());

        // Searches the guide's layer for a label that starts with "Stick". The guide has to be
        // present, and the texts have to be in the language that the test expects.
        static bool AreInstructionsShown() => TutorialGuide.Current!.Layer.Object.GetAllInChildren<Label>()
            .Any(static label => label.Text.StartsWith("Stick", StringComparison.Ordinal));
    }

    [Test]
    public void TheFirstBattleCanBeSkipped()
    {
        // Opens the pause popup directly, so the test doesn't depend on a key or button for it.
        OverlayPopupController.I.ShowPopup(OverlayPopupType.PauseRound);
        game.Stage.Run(0.5);
        var popup = OverlayPopupController.I.GetPopup(OverlayPopupType.PauseRound)!;
        // Some buttons may have no label, which the null check allows for. Exactly one must read
        // "Skip", or Single throws.
        popup.Object.GetAllInChildren<Button>().Single(static button => button.Object.GetInChildren<Label>()?.Text == "Skip").Click();
        AwaitHomePage();
        Assert.That(CurrentStep, Is.GreaterThan(0));
    }

    [Test]
    public void RestartingTheGameRestartsTheFirstBattle()
    {
        var previousDummy = Dummy;
        SceneLoader.ReloadStart();
        // The order of the conditions matters: the round must exist before its state and its dummy
        // can be read. A different dummy and a visible guide then show that both battle and
        // tutorial have begun again.
        Assert.That(game.Stage.RunUntil(
            () => RoundController.Exists && RoundController.I.IsStarted && Dummy != previousDummy && TutorialGuide.Current is not null, 60));
    }

    /// <summary>An arrow must fly along the dotted trajectory that the player sees while aiming.</summary>
    [Test]
    public void TheTrajectoryShowsWhetherAShotHits()
    {
        // Without this the tutorial would go on controlling the battle, and the shots below
        // couldn't be taken freely.
        TutorialManager.I.AbortCurrentStep();
        (float Wind, float Pull, float Aim, bool Hits)[] shots =
        [
            (0, 1, 0.55f, false), (0, 1, 0.59f, true), (0, 1, 0.63f, false),
            (0, 0.92f, 0.57f, false), (0, 0.92f, 0.6f, true),
            (5, 1, 0.57f, false), (5, 1, 0.605f, true),
        ];
        // Each group has a hit next to at least one near miss, so both outcomes are tested. The
        // aim of 0.57 misses with a pull of 0.92 and also against the wind, where 0.6 and 0.605
        // hit.
        foreach (var (wind, pull, aim, hits) in shots)
        {
            // Full health before each shot makes the later check independent of earlier hits, and
            // 100 is enough to survive them.
            Dummy.SetHealth(new ArcherHealth(100));
            // The second argument gives the direction. With -1 the wind blows toward the player,
            // who shoots to the right.
            PlayTerms.ForceWind(wind, -1);
            var mousePosition = Draw(aim, pull);
            // The prediction has to be read before the arrow is released, while the player's aim
            // and power still describe this shot.
            Assert.That(
                ShotTrajectory.Of(Player, Player.AimBlend, Player.AimPower).Hits(Dummy, ShotTrajectory.GetWind(Player)), Is.EqualTo(hits),
                $"trajectory for aim {aim}, pull {pull}, wind {wind}");
            ReleaseArrow(mousePosition);
            AwaitTurn();
            Assert.That(Dummy.Health.Current < 100, Is.EqualTo(hits), $"arrow for aim {aim}, pull {pull}, wind {wind}");
        }
    }

    /// <summary>Draws the bow with the mouse and waits until the archer's arms have caught up.</summary>
    /// <returns>Final mouse position, in pixels.</returns>
    private Vector2 Draw(float aim, float pull)
    {
        var screen = Stage.Current.Screen.Size;
        var start = screen * new Vector2(0.66f, 0.44f);
        // The drag points away from the target, hence the minus sign, and its length is a share of
        // the screen's height. With a pull of 1 it is exactly FullPull of the height, and with
        // 0.92 it is 8 percent shorter.
        var delta = -DragAimInput.FullPull * pull * screen.Y * Angles.Direction(MathUtils.AimToAngle(aim, towardRight: true));
        game.Stage.Frame(events: new InputEvent.MouseButton(0, true, start));
        // The stop halfway spreads the movement over two frames, like a real drag.
        game.Stage.Frame(events: new InputEvent.PointerMoved(start + delta / 2));
        game.Stage.Frame(events: new InputEvent.PointerMoved(start + delta));
        game.Stage.Run(1.5);
        return start + delta;
    }

    /// <summary>
    /// Takes the position returned by Draw, because releasing the button elsewhere would alter the
    /// shot.
    /// </summary>
    private void ReleaseArrow(Vector2 mousePosition) => game.Stage.Run(1, new InputEvent.MouseButton(0, false, mousePosition));

    private void PressKey(KeyCode key) => game.Stage.Press(key, 0.4);

    private void PressPad(int button) => game.Stage.PressPad(button, 0.4);

    /// <summary>
    /// Used both at the start and after a shot. By the time the player is ready and the arrows are
    /// shown again, the last arrow has done its damage.
    /// </summary>
    private void AwaitTurn()
    {
        Assert.That(game.Stage.RunUntil(static () => Player.Body.IsReady && Panel.AreArrowsShown), "The player's turn hasn't started.");
        game.Stage.Run(0.5);
    }

    /// <summary>
    /// Requires the start scene and its first page together, because the scene can be current
    /// before the page is visible.
    /// </summary>
    private void AwaitHomePage() => Assert.That(
        game.Stage.RunUntil(() => game.Scene == nameof(SceneId.Start) && game.Application.IsFirstPageShown),
        "The home page hasn't opened.");
}
