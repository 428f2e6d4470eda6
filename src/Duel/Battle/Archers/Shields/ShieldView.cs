using Kelthorn.Level;
using Kelthorn.Look;

namespace Kelthorn.Battle;

/// <summary>A shield that nobody holds. In a hand it is drawn with the archer.</summary>
public sealed class ShieldView : PaperDrawable
{
    protected override void Draw(Paper paper)
    {
        if (Get<ArcherShield>() is { IsRaised: false } shield) shield.Picture.Draw(paper, default, Wispling.Head, 1, shield.Archer.Team, shield.Ailments, PlayTerms.Breeze);
    }
}
