/*
 * Plays the tutorial battle against the training dummy from start to finish, with simulated mouse,
 * keys and gamepad. SetUp starts the game at the doll fight and waits for the player's turn, so a
 * test can act at once. The tests send input through the helpers at the end, let the stage run for
 * a set time or until a condition holds, and then read the state of the archers, the panel and the
 * tutorial. Draw and LetGo belong together: the mouse button stays down between them.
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
public sealed class DollFightTest
{
    /// <summary>
    /// Indices of the gamepad's buttons and axes, as the simulated input events expect them.
    /// </summary>
    private const int ButtonA = 0, ButtonX = 2, StickX = 0, StickY = 1, Trigger = 5;

    /// <summary>
    /// Aim with which a shot at full pull hits the training dummy if there is no wind. 0 is straight down, 1 is straight up.
    /// </summary>
    private const float Aim = 0.59f;

    /// <summary>Aim with which a shot at full pull hits the training dummy against a headwind of 5.</summary>
    private const float AimInWind = 0.605f;

    private StartedGame game = null!;

    /// <summary>
    /// Looked up anew on each access, because a restarted battle creates other archers.
    /// </summary>
    private static Archer You => RoundController.I.GetArcher(Side.Left, 0);

    private static Archer Doll => RoundController.I.GetArcher(Side.Right, 0);

    private static PlayerPanel Panel => RoundUI.I.GetPlayerPanel(You);

    private static int Step => ProfileManager.Profile.CurrentTutorStep;

    [SetUp]
    public void SetUp()
    {
        game = new(TutorialStepId.step_1_doll_fight, start: static application => application.Start());
        AwaitTurn();
    }

    [TearDown]
    public void TearDown() => game.Dispose();

    /// <summary>The player uses each element that the tutorial points at, and aims along the dotted trajectory.</summary>
    [Test]
    public void TheDollFallsWithinAMinute([Values("mouse", "keys and mouse", "pad")] string hands)
    {
        // With "keys and mouse" the keys confirm what the tutorial points at, but the bow is still
        // drawn with the mouse. Only "pad" does without it.
        bool hasPad = hands == "pad";
        float begun = Time.Now;

        // This shot must have no effect: the dummy keeps its 20 health and the archer doesn't
        // start to aim.
        Shoot(Aim);
        Assert.That((Doll.Health.Current, You.IsAiming), Is.EqualTo((20, false)), "the player can't shoot before looking at the whole field");
        PressTarget();
        Assert.That(Panel.Zoom!.IsZoomed);
        // The view has to zoom back by itself within this time, and only then are the arrows
        // offered.
        game.Stage.Run(3.5);
        Assert.That((Panel.Zoom.IsZoomed, Panel.AreArrowsShown), Is.EqualTo((false, true)));

        PressKey(KeyCode.Tab);
        Assert.That(Panel.Arrows!.IsOpen, Is.False, "the player can't change the arrow for the first shot");
        Shoot(Aim);
        AwaitTurn();
        // The first arrow must wound the dummy without defeating it. The wind has now changed to
        // -5, which is why the second shot needs the other aim.
        Assert.That((Doll.Health.Current is > 0 and < 20, PlayTerms.I.GetWind()), Is.EqualTo((true, -5)));

        PressTarget();
        PressTarget();
        // Wait for both the new arrowhead and a ready body, since a shot begun earlier could use
        // the wrong arrow or be ignored.
        Assert.That(game.Stage.RunUntil(static () => You.CurrentArrowhead == ArrowheadType.Shard && You.Body.IsReady, 5));
        game.Stage.Run(0.5);
        Shoot(AimInWind);

        Assert.That(game.Stage.RunUntil(static () => Step == 1, 20));
        Assert.That((Doll.IsDead, Time.Now - begun < 60), Is.EqualTo((true, true)));
        AwaitMenus();

        // Confirms the tutorial's current target with the device under test. Pad and keys need no
        // position, so only the mouse looks up the target's centre and converts it to pixels.
        void PressTarget()
        {
            game.Stage.Run(0.5);
            if (hasPad) PressPad(ButtonA);
            if (hands.StartsWith("keys", StringComparison.Ordinal)) PressKey(KeyCode.Enter);
            if (hands != "mouse") return;
            var at = Canvas.ToPixels(TutorialGuide.Current!.Target!.GetWorldRect().Center.To_XYz(0));
            game.Stage.Click(at, 0.4);
        }

        void Shoot(float aim)
        {
            if (!hasPad)
            {
                LetGo(Draw(aim, pull: 1));
                return;
            }
            // Turns the aim into a direction for the stick, whose vertical axis runs the opposite
            // way, hence the minus sign. The trigger at 1 gives full pull, and one second lets the
            // archer follow before the button shoots.
            var way = Angles.Direction(MathUtils.AimToAngle(aim, towardRight: true));
            game.Stage.Run(1, new InputEvent.PadAxis(0, StickX, way.X), new InputEvent.PadAxis(0, StickY, -way.Y), new InputEvent.PadAxis(0, Trigger, 1));
            PressPad(ButtonX);
            // Put stick and trigger back to rest, so that they don't affect the next step or shot.
            game.Stage.Run(0.5, new InputEvent.PadAxis(0, StickX, 0), new InputEvent.PadAxis(0, StickY, 0), new InputEvent.PadAxis(0, Trigger, 0));
        }
    }

    /// <summary>Players who use keys draw the bow with the mouse. They shouldn't see the instructions for a gamepad.</summary>
    [Test]
    public void OnlyWhoHasAPadIsToldOfItsStick()
    {
        game.Stage.Run(0.5);
        PressKey(KeyCode.Enter);
        game.Stage.Run(3.5);
        // Moving about with the keys makes the focus visible, as it would be with a pad. The check
        // below shows that visible focus alone must not bring up the stick's instructions.
        PressKey(KeyCode.Escape);
        PressKey(KeyCode.Down);
        PressKey(KeyCode.Enter);
        game.Stage.Run(0.5);

        Assert.That((EventSystem.Current.ShowsFocus, IsTold()), Is.EqualTo((true, false)));
        // A single press on the pad is enough to switch the instructions.
        PressPad(ButtonA);
        Assert.That(IsTold());

        static bool IsTold() => TutorialGuide.Current!.Layer.Object.GetAllInChildren<Label>().Any(static label => label.Text.StartsWith("Stick", StringComparison.Ordinal));
    }

    [Test]
    public void WhoKnowsHowSkipsIt()
    {
        OverlayPopupController.I.ShowPopup(OverlayPopupType.PauseRound);
        game.Stage.Run(0.5);
        var popup = OverlayPopupController.I.GetPopup(OverlayPopupType.PauseRound)!;
        // The button is found by its text, so the test depends on the language in use. Buttons
        // without a label are passed over, and Single throws if there isn't exactly one match.
        popup.Object.GetAllInChildren<Button>().Single(static button => button.Object.GetInChildren<Label>()?.Text == "Skip").Click();
        AwaitMenus();
        Assert.That(Step, Is.GreaterThan(0));
    }

    [Test]
    public void WhoBeginsAnewStandsBeforeTheDollAgain()
    {
        // Keep the old dummy, as a different one is the proof that a new battle has begun.
        var former = Doll;
        SceneLoader.ReloadStart();
        // Exists has to be checked first, because there may be no controller while the scene
        // loads.
        Assert.That(game.Stage.RunUntil(() => RoundController.Exists && RoundController.I.IsStarted && Doll != former && TutorialGuide.Current is not null, 60));
    }

    /// <summary>An arrow must fly along the dotted trajectory that the player sees while aiming.</summary>
    [Test]
    public void ItIsKnownBeforeWhatAShotWouldHit()
    {
        // End the tutorial step, which would otherwise decide when the player may shoot.
        TutorialManager.I.AbortCurrentStep();
        (float Wind, float Pull, float Aim, bool Hits)[] shots =
            [(0, 1, 0.55f, false), (0, 1, 0.59f, true), (0, 1, 0.63f, false), (0, 0.92f, 0.57f, false), (0, 0.92f, 0.6f, true), (5, 1, 0.57f, false), (5, 1, 0.605f, true)];
        // The aims enclose the target: without wind 0.55 and 0.63 miss while 0.59 hits. A weaker
        // pull of 0.92 needs 0.6, and a headwind of 5 needs 0.605.
        foreach (var (wind, pull, aim, hits) in shots)
        {
            // Restored before each shot, so that a value below 100 can only come from this arrow.
            // It also keeps the dummy alive through several hits.
            Doll.SetHealth(new ArcherHealth(100));
            PlayTerms.ForceWind(wind, -1);
            var hand = Draw(aim, pull);
            // Check the trajectory while the bow is still drawn, as it is computed from the
            // current aim and power.
            Assert.That(ShotTrajectory.Of(You, You.AimBlend, You.AimPower).Hits(Doll, ShotTrajectory.WindFor(You)), Is.EqualTo(hits), $"trajectory for aim {aim}, pull {pull}, wind {wind}");
            LetGo(hand);
            AwaitTurn();
            Assert.That(Doll.Health.Current < 100, Is.EqualTo(hits), $"arrow for aim {aim}, pull {pull}, wind {wind}");
        }
    }

    /// <summary>Draws the bow with the mouse and waits until the archer's arms have followed.</summary>
    /// <returns>Position of the mouse, in pixels.</returns>
    private Vector2 Draw(float aim, float pull)
    {
        var screen = Stage.Current.Screen.Size;
        // The mouse moves against the direction of the shot, as if pulling the string. The
        // distance scales with the screen's height: at a height of 1000 pixels and a pull of 0.92
        // it is 920 times FullPull.
        var (start, way) = (screen * new Vector2(0.66f, 0.44f), -DragAimInput.FullPull * pull * screen.Y * Angles.Direction(MathUtils.AimToAngle(aim, towardRight: true)));
        // Press, move halfway and move to the end in separate frames, so that the game sees a drag
        // and not a jump.
        game.Stage.Frame(events: new InputEvent.MouseButton(0, true, start));
        game.Stage.Frame(events: new InputEvent.PointerMoved(start + way / 2));
        game.Stage.Frame(events: new InputEvent.PointerMoved(start + way));
        game.Stage.Run(1.5);
        return start + way;
    }

    /// <summary>
    /// Lets go at the position that Draw returned, so that the release itself doesn't change the
    /// aim.
    /// </summary>
    private void LetGo(Vector2 hand) => game.Stage.Run(1, new InputEvent.MouseButton(0, false, hand));

    private void PressKey(KeyCode key) => game.Stage.Press(key, 0.4);

    private void PressPad(int button) => game.Stage.PressPad(button, 0.4);

    /// <summary>
    /// Waits until the archer is ready and the arrows are shown, then half a second more before any
    /// input. After a shot this also means that the arrow's flight is over.
    /// </summary>
    private void AwaitTurn()
    {
        Assert.That(game.Stage.RunUntil(static () => You.Body.IsReady && Panel.AreArrowsShown), "The player's turn hasn't started.");
        game.Stage.Run(0.5);
    }

    /// <summary>
    /// The scene's name alone isn't enough, as the page may appear later than the scene.
    /// </summary>
    private void AwaitMenus() => Assert.That(game.Stage.RunUntil(() => game.Scene == nameof(SceneId.Start) && game.Application.IsFirstPageShown), "The home page hasn't opened.");
}
