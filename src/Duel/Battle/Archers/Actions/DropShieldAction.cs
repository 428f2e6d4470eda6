using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Throws the shield away and goes on to take an arrow.</summary>
public sealed class DropShieldAction(ArcherBody body) : ArcherAction(body), IDebugLogger
{
    private const int Variants = 7, StrongVariant = 6;
    private const float StrongForce = 8;

    private int variant;

    public override int Priority => 40;

    public override void Begin(ActionKeeper keeper)
    {
        this.LogDebug("DropShieldAction -- Begin");
        variant = Rnd.Random(0, Variants);
        Play("drop", variant + 1);
    }

    public override void OnMiddle()
    {
        this.LogDebug("DropShieldAction -- OnMiddle");
        Body.Shield?.SetActive(false, false, variant == StrongVariant ? StrongForce : ArcherShield.DefaultForce);
    }

    public override void End(bool interrupted)
    {
        this.LogDebug($"DropShieldAction -- End interrupt {interrupted}");
        if (!interrupted) Body.TakeArrow();
    }
}
