using Kelthorn.Arrows;
using Kelthorn.Battle;

namespace Kelthorn.Level;

/// <summary>Poisons an archer with a <see cref="SwampPostEffect"/>, which does no damage.</summary>
/// <param name="Turns">Number of turns that the effect lasts.</param>
public sealed record ArcherStatNumModifier(int Turns) : IArcherStatModifier
{
    public void Apply(Archer target) => target.Notifier.AddPostEffect(
        new SwampPostEffect(new(Turns, KeepType.Fixed, Single: false, EffectSourceType.Base_SwampPoison, Damage: 0)));
}
