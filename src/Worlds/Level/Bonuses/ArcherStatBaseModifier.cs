using Kelthorn.Battle;

namespace Kelthorn.Level;

/// <summary>Deals damage to an archer without hitting a particular body part.</summary>
/// <param name="Base">Health that the archer loses.</param>
public sealed record ArcherStatBaseModifier(float Base) : IArcherStatModifier
{
    public void Apply(Archer target) => target.Notifier.DealDamage(Base, default, BodyPart.None, -1);
}
