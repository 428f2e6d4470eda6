using Kelthorn.Battle;

namespace Kelthorn.Level;

/// <summary>The effect of a <see cref="SwampSphere"/> on the archer it reaches.</summary>
public interface IArcherStatModifier
{
    void Apply(Archer target);
}
