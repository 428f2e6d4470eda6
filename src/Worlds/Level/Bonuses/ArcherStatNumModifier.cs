using Kelthorn.Arrows;
using Kelthorn.Battle;

namespace Kelthorn.Level;

/// <summary>Poison of the swamp for some turns.</summary>
public sealed record ArcherStatNumModifier(int Turns) : IArcherStatModifier
{
    public void Apply(Archer target) => target.Notifier.AddPostEffect(
        new SwampPostEffect(new(Turns, KeepType.Fixed, Single: false, EffectSourceType.Base_SwampPoison, Damage: 0)));
}
