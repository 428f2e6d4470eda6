using Kelthorn.Level;
using Kelthorn.Look;

namespace Kelthorn.Battle;

/// <summary>Draws a shield that isn't in its archer's hand. Otherwise, it is drawn together with the archer.</summary>
public sealed class ShieldView : PaperDrawable
{
    protected override void Draw(Paper paper)
    {
        if (Get<ArcherShield>() is not { IsInHand: false } shield) return;
        shield.Picture.Draw(paper, default, Wispling.HeadHeight, 1, shield.Archer.Team, shield.Ailments, PlayTerms.NormalizedWind);
    }
}
