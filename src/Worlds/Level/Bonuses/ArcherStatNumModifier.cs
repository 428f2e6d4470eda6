using Kelthorn.Arrows;
using Kelthorn.Battle;

namespace Kelthorn.Level;

/// <summary>
/// Effect of a <see cref="SwampSphere"/> that poisons the archer it reaches. The poison is purely visual and does no damage.
/// </summary>
/// <param name="Turns">Number of turns that the poison lasts.</param>
public sealed record ArcherStatNumModifier(int Turns) : IArcherStatModifier
{
    public void Apply(Archer target) => target.Notifier.AddPostEffect(
        new SwampPostEffect(new(Turns, KeepType.Fixed, Single: false, EffectSourceType.Base_SwampPoison, Damage: 0)));
}
