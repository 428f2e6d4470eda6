using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Throws the shield away and then takes an arrow.</summary>
public sealed class DropShieldAction(ArcherBody body) : ArcherAction(body), IDebugLogger
{
    /// <summary>Number of variants of the "drop" animation.</summary>
    private const int VariantCount = 7;

    /// <summary>Index of the animation variant with an especially long throw.</summary>
    private const int StrongVariantIndex = 6;

    /// <summary>Horizontal impulse for an especially long throw. Other throws use <see cref="ArcherShield.DefaultForce"/>.</summary>
    private const float StrongForce = 8;

    /// <summary>Index of the current animation variant.</summary>
    private int variantIndex;

    public override int Priority => 40;

    public override void Begin(ActionKeeper keeper)
    {
        this.LogDebug("DropShieldAction -- Begin");
        variantIndex = Body.Shield?.Random.Next(VariantCount) ?? 0;
        Play("drop", variantIndex + 1);
    }

    public override void OnMiddle()
    {
        this.LogDebug("DropShieldAction -- OnMiddle");
        float force = variantIndex == StrongVariantIndex ? StrongForce : ArcherShield.DefaultForce;
        Body.Shield?.SetActive(active: false, nextFrame: false, force);
    }

    public override void End(bool interrupted)
    {
        this.LogDebug($"DropShieldAction -- End interrupt {interrupted}");
        if (!interrupted) Body.TakeArrow();
    }
}
