using Kelthorn.App;

namespace Kelthorn.Battle;

/// <summary>Turn strategy without turns: one archer shoots as often as they like, while the camera stays still.</summary>
public sealed class FreeShootingStrategy(ITurnController controller) : TurnStrategy
{
    private const float Zoom = 0.65f;

    private Location shooter;

    public override Location CurrentLocation => shooter;

    public override bool IsWaitingForActors => false;

    private static CameraBehavior Camera => RoundCamera.I.Behavior;

    public override void BeginFirstTurn(Location first)
    {
        shooter = first;
        GameInputManager.SetEnabled(true);
        Camera.MoveTo(RoundController.I.GetCurrentArcher().Body, ReportIfArcherShown, () => Camera.TimedZoom(Zoom, OnZoomed));
    }

    public override void OnShotDone() { }

    public override void Dispose() => Camera.IsLocked = false;

    private bool ReportIfArcherShown()
    {
        if (!RoundCamera.I.ViewBounds.Contains(RoundController.I.GetCurrentArcher().Body.Position)) return false;
        controller.OnArcherShown(shooter);
        return true;
    }

    private void OnZoomed()
    {
        GameInputManager.SetEnabled(true);
        TurnController.I.RaiseShooterFramed(RoundController.I.GetCurrentArcher());
        Camera.IsLocked = true;
    }
}
