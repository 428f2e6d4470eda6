using Kelthorn.Battle;

namespace Kelthorn.Level;

/// <summary>Effect of a <see cref="SwampSphere"/> that damages the archer it reaches. The damage doesn't depend on the body part.</summary>
/// <param name="Base">Damage dealt to the archer.</param>
public sealed record ArcherStatBaseModifier(float Base) : IArcherStatModifier
{
    public void Apply(Archer target) => target.Notifier.DealDamage(Base, default, BodyPart.None, -1);
}
