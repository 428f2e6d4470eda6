using Kelthorn.Battle;

namespace Kelthorn.Level;

/// <summary>Effect of a <see cref="SwampSphere"/> that damages the archer, regardless of the body part.</summary>
/// <param name="Base">Health that the archer loses.</param>
public sealed record ArcherStatBaseModifier(float Base) : IArcherStatModifier
{
    public void Apply(Archer target) => target.Notifier.DealDamage(Base, default, BodyPart.None, -1);
}
