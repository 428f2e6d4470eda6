using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Ui;

namespace Kelthorn.Gallery.Scenes;

/// <summary>
/// Simulates a new player's first battle, against the training dummy. Each method plays the battle from the start up to the action in the
/// method's name.
/// </summary>
internal static class FirstBattleActions
{
    private const double Timeout = 30;

    /// <summary>How long to wait for the tutorial's pointing hand to appear, in seconds.</summary>
    private const double SecondsToHand = 2.9;

    /// <summary>Aim direction that hits the training dummy without wind, from 0 (straight down) to 1 (straight up).</summary>
    private const float Aim = 0.59f;

    /// <summary>Aim direction that hits the training dummy despite the wind, from 0 (straight down) to 1 (straight up).</summary>
    private const float AimInWind = 0.602f;

    private const float AimTooHigh = 0.64f;

    /// <summary>Waits until the tutorial points at the zoom button in the first turn.</summary>
    public static void WaitForZoomHint(HeadlessStage stage)
    {
        WaitForTurn(stage, 1);
        stage.Run(SecondsToHand);
    }

    /// <summary>Zooms out. The tutorial then shows the dummy and a trajectory that hits it.</summary>
    public static void ZoomOut(HeadlessStage stage)
    {
        WaitForTurn(stage, 1);
        BattleScenes.PressKeys(stage, KeyCode.E);
        stage.Run(1);
    }

    /// <summary>Zooms out and waits until the tutorial has zoomed in again and explains how to aim.</summary>
    public static void ZoomBackIn(HeadlessStage stage)
    {
        ZoomOut(stage);
        stage.RunUntil(static () => RoundUI.I.GetPlayerPanel(RoundUI.I.CurrentArcher!).AreArrowsShown, Timeout);
        stage.Run(SecondsToHand + 0.6);
    }

    /// <summary>Moves a gamepad stick, which makes the tutorial explain how to aim with a gamepad.</summary>
    public static void SwitchToGamepad(HeadlessStage stage)
    {
        ZoomBackIn(stage);
        stage.Frame(events: new InputEvent.PadAxis(0, 1, 0.6f));
        stage.Frame(events: new InputEvent.PadAxis(0, 1, 0));
        stage.Run(0.5);
    }

    public static void DrawBow(HeadlessStage stage)
    {
        ZoomBackIn(stage);
        DrawBow(stage, Aim);
    }

    public static void DrawTooHigh(HeadlessStage stage)
    {
        ZoomBackIn(stage);
        DrawBow(stage, AimTooHigh);
    }

    /// <summary>Hits the dummy and waits for the next turn, when the tutorial points at the arrow bar.</summary>
    public static void Shoot(HeadlessStage stage)
    {
        ZoomBackIn(stage);
        var hand = DrawBow(stage, Aim);
        stage.Frame(events: new InputEvent.MouseButton(0, false, hand));
        WaitForTurn(stage, 2);
        stage.Run(SecondsToHand);
    }

    public static void OpenArrows(HeadlessStage stage)
    {
        Shoot(stage);
        BattleScenes.PressKeys(stage, KeyCode.Tab);
        stage.Run(0.5);
    }

    /// <summary>Selects another arrow type and draws the bow, with the aim adjusted for the wind.</summary>
    public static void DrawInWind(HeadlessStage stage)
    {
        OpenArrows(stage);
        BattleScenes.PressKeys(stage, KeyCode.Right);
        BattleScenes.PressKeys(stage, KeyCode.Enter);
        stage.Run(1.5);
        DrawBow(stage, AimInWind);
    }

    /// <summary>Opens the popup for leaving the battle.</summary>
    public static void OpenPausePopup(HeadlessStage stage)
    {
        ZoomBackIn(stage);
        OverlayPopupController.I.ShowPopup(OverlayPopupType.PauseRound);
        stage.Run(0.5);
    }

    private static void WaitForTurn(HeadlessStage stage, int number)
    {
        stage.RunUntil(IsTurnReady, Timeout);

        bool IsTurnReady() =>
            TurnController.Exists && TurnController.I.TurnCount == number
            && RoundUI.I.CurrentArcher is { Body.IsReady: true } archer && RoundUI.I.GetPlayerPanel(archer).AreArrowsShown;
    }

    /// <summary>Draws the bow fully with the mouse, without releasing the button. Returns the mouse position in pixels.</summary>
    private static Vector2 DrawBow(HeadlessStage stage, float aim)
    {
        const int steps = 10;
        var screen = Stage.Current.Screen.Size;
        var start = screen * new Vector2(0.66f, 0.44f);
        var offset = -DragAimInput.FullPull * screen.Y * Angles.Direction(MathUtils.AimToAngle(aim, towardRight: true));
        stage.Frame(events: new InputEvent.MouseButton(0, true, start));
        for (int i = 1; i <= steps; i++) stage.Frame(events: new InputEvent.PointerMoved(start + offset * ((float)i / steps)));
        stage.Run(1.2);
        return start + offset;
    }
}
