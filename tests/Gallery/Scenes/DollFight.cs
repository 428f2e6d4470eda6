/*
 * Plays the first battle through real input, with each step building on an earlier one so that a
 * scene can stop at any point. LookOver leads to ComeBack, from which the player draws, takes up a
 * gamepad, leaves or shoots. Shoot leads on to OpenArrows and DrawInWind in the second turn. A
 * change to the timing of an early step therefore shifts all the steps that call it.
 */
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Ui;

namespace Kelthorn.Gallery.Scenes;

/// <summary>What a new player does in his first battle, one thing after the other.</summary>
internal static class DollFight
{
    private const double Patience = 30, UntilHand = 2.9;

    /// <summary>The shots that hit without wind and against it.</summary>
    private const float Aim = 0.59f, AimInWind = 0.602f, AimTooHigh = 0.64f;

    public static void Hesitate(HeadlessStage stage)
    {
        AwaitTurn(stage, 1);
        stage.Run(UntilHand);
    }

    public static void LookOver(HeadlessStage stage)
    {
        AwaitTurn(stage, 1);
        BattleScenes.Press(stage, KeyCode.E);
        stage.Run(1);
    }

    public static void ComeBack(HeadlessStage stage)
    {
        LookOver(stage);
        // Looking over the battlefield hides the arrows, so their return marks the end of it.
        stage.RunUntil(static () => RoundUI.I.GetPlayerPanel(RoundUI.I.CurrentArcher!).AreArrowsShown, Patience);
        stage.Run(UntilHand + 0.6);
    }

    public static void TakeUpPad(HeadlessStage stage)
    {
        ComeBack(stage);
        // Pushes the axis for one frame and lets it go in the next, so the game notices the
        // gamepad without being steered by it any longer.
        stage.Frame(events: new InputEvent.PadAxis(0, 1, 0.6f));
        stage.Frame(events: new InputEvent.PadAxis(0, 1, 0));
        stage.Run(0.5);
    }

    public static void Draw(HeadlessStage stage)
    {
        ComeBack(stage);
        Draw(stage, Aim);
    }

    public static void DrawTooHigh(HeadlessStage stage)
    {
        ComeBack(stage);
        Draw(stage, AimTooHigh);
    }

    public static void Shoot(HeadlessStage stage)
    {
        ComeBack(stage);
        var hand = Draw(stage, Aim);
        // Releases at the point where the draw ended, so the pull keeps its strength and
        // direction.
        stage.Frame(events: new InputEvent.MouseButton(0, false, hand));
        AwaitTurn(stage, 2);
        stage.Run(UntilHand);
    }

    public static void OpenArrows(HeadlessStage stage)
    {
        Shoot(stage);
        BattleScenes.Press(stage, KeyCode.Tab);
        stage.Run(0.5);
    }

    public static void DrawInWind(HeadlessStage stage)
    {
        OpenArrows(stage);
        BattleScenes.Press(stage, KeyCode.Right);
        BattleScenes.Press(stage, KeyCode.Enter);
        stage.Run(1.5);
        Draw(stage, AimInWind);
    }

    public static void Leave(HeadlessStage stage)
    {
        ComeBack(stage);
        OverlayPopupController.I.ShowPopup(OverlayPopupType.PauseRound);
        stage.Run(0.5);
    }

    /// <summary>
    /// The turn number keeps a later step from going ahead in the turn that is just ending. The
    /// archer must also be ready and the arrows shown, or the input would come too early.
    /// </summary>
    private static void AwaitTurn(HeadlessStage stage, int number) => stage.RunUntil(
        () => TurnController.Exists && TurnController.I.TurnCount == number && RoundUI.I.CurrentArcher is { Body.IsReady: true } archer && RoundUI.I.GetPlayerPanel(archer).AreArrowsShown, Patience);

    /// <summary>Draws the string fully and holds it.</summary>
    private static Vector2 Draw(HeadlessStage stage, float aim)
    {
        const int steps = 10;
        var screen = Stage.Current.Screen.Size;
        // The pointer is pulled against the direction of the shot, hence the minus. On a screen of
        // 1600 by 900 it starts at (1056, 396), and the length of the pull scales with the
        // screen's height.
        var (start, way) = (screen * new Vector2(0.66f, 0.44f), -DragAimInput.FullPull * screen.Y * Angles.Direction(MathUtils.AimToAngle(aim, towardRight: true)));
        stage.Frame(events: new InputEvent.MouseButton(0, true, start));
        // Ten frames move the pointer a tenth of the way each, and the last one lands exactly on
        // the returned point.
        for (int i = 1; i <= steps; i++) stage.Frame(events: new InputEvent.PointerMoved(start + way * ((float)i / steps)));
        stage.Run(1.2);
        return start + way;
    }
}
