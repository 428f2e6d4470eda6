using Kelthorn.App;
using Kelthorn.Arrows;

namespace Kelthorn.Battle;

/// <summary>Puts the current arrow back into the quiver and takes one of the newly selected type.</summary>
/// <param name="body">The archer's body.</param>
/// <param name="previousType">The previously selected arrow type.</param>
public sealed class ChangeArrowAction(ArcherBody body, ArrowheadType previousType) : ArcherAction(body)
{
    public override int Priority => 50;

    public override void Begin(ActionKeeper keeper)
    {
        if (Archer.HasArrows(previousType)) Body.ArrowFactory.AttachArrowTo(Body.Stuff.HandArrowPlace);
        SoundManager.StopAllSoundsOf(Body);
        SoundManager.PlaySound("GrabArrow", Body.Transform.Position);
        Play("change", stance: "ready");
    }

    public override void OnMiddle()
    {
        Body.ArrowFactory.DestroyArrow();
        Body.ArrowFactory.CreateArrow();
        Body.ArrowFactory.AttachArrowTo(Body.Stuff.HandArrowPlace);
    }

    public override void End(bool interrupted) => Body.ArrowFactory.PlaceArrowOnBow();
}
