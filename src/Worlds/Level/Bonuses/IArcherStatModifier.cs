using Kelthorn.Battle;

namespace Kelthorn.Level;

/// <summary>What something that reaches an archer does to him.</summary>
public interface IArcherStatModifier
{
    void Apply(Archer target);
}
