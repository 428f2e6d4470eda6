using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Takes an arrow from the quiver and puts it on the bow. If the archer is carrying the bow on their back, they take that first.
/// </summary>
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

        string move = hasArrow ? "take" : "empty";
        if (isBowOnBack) move = "takebow";
        Play(move, stance: hasArrow ? "ready" : "stand");

        // The "empty" animation keeps playing, but the archer can already choose another arrow type.
        if (!hasArrow && !isBowOnBack) keeper.End();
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
        else Body.RaiseArrowUnavailable();
    }

    public override void End(bool interrupted)
    {
        this.LogMatchmaking($"TakeArrowAction -- End {interrupted}");
        if (interrupted)
        {
            Body.ArrowFactory.DestroyArrow();
            return;
        }
        Body.Camera?.WhenIdle(ShowArcher);

        if (hasArrow) Body.ArrowFactory.PlaceArrowOnBow();
    }

    /// <summary>Moves the camera to the archer and raises <see cref="ArcherBody.ReadyToShoot"/>.</summary>
    private void ShowArcher()
    {
        if (Archer.HasHadTurn) return;                      // the opponent's shot can arrive before the camera is idle
        Body.Camera?.ShowAim(Archer, zoomedOut: false);
        Body.RaiseReadyToShoot();
    }
}
