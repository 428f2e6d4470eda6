using Kelthorn.Arrows;

namespace Kelthorn.Battle;

/// <summary>Input mode without turns. The archer takes a new arrow whenever the bow is empty.</summary>
public sealed class FreeShootingInputMode(ArcherInputController controller) : ArcherInputMode(controller)
{
    public override bool IsActive => true;

    public override void OnArcherShown()
    {
        Archer.ChangeArrow(ArrowheadType.Empty);
        Body.TakeArrow();
    }

    public override void Tick(float dt)
    {
        if (Body.IsReady && Body.ArrowFactory.CurrentArrow is null) Body.TakeArrow();
    }

    public override void OnShot() { }

    public override void Dispose()
    {
        Body.Keeper.Interrupt();
        Body.ArrowFactory.DestroyArrow();
        Controller.StopAllRoutines();
    }
}
