using Kelthorn.Battle;

namespace Kelthorn.Level;

/// <summary>A blow that leaves no wound on any part of him.</summary>
public sealed record ArcherStatBaseModifier(float Base) : IArcherStatModifier
{
    public void Apply(Archer target) => target.Notifier.DealDamage(Base, default, BodyPart.None, -1);
}
