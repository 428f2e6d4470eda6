using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Takes an arrow from the quiver and puts it on the string; the bow from the back too, if it is there.</summary>
public sealed class TakeArrowAction(ArcherBody body) : ArcherAction(body), IMatchmakingLogger
{
    private bool hasArrow;

    public override int Priority => 50;

    public override void Begin(ActionKeeper keeper)
    {
        this.LogMatchmaking("TakeArrowAction -- Begin");
        hasArrow = Archer.HasArrows(Archer.CurrentArrowhead);
        bool isBowOnBack = Body.IsBowOnBack;
        if (hasArrow) SoundManager.PlaySound("GrabArrow", Body.Transform.Position);
        Play(isBowOnBack ? "takebow" : hasArrow ? "take" : "empty", stance: hasArrow ? "ready" : "stand");
        if (!hasArrow && !isBowOnBack) keeper.End();    // he may choose another kind while he still looks for one
    }

    public override void OnMiddle()
    {
        this.LogMatchmaking("TakeArrowAction -- OnMiddle");
        if (Body.IsBowOnBack) Body.PlaceBow(withShield: false);
        if (hasArrow)
        {
            Body.ArrowFactory.CreateArrow();
            Body.ArrowFactory.AttachArrowTo(Body.Stuff.HandArrowPlace);
        }
        else Body.RaiseArrowMissed();
    }

    public override void End(bool interrupted)
    {
        this.LogMatchmaking($"TakeArrowAction -- End {interrupted}");
        if (interrupted)
        {
            Body.ArrowFactory.DestroyArrow();
            return;
        }
        Body.Camera?.WhenIdle(ShowTurn);
        if (hasArrow) Body.ArrowFactory.PlaceArrowOnBow();
    }

    private void ShowTurn()
    {
        Body.Camera?.ShowAim(Archer, zoomedOut: false);
        Body.RaiseReadyToShoot();
    }
}
