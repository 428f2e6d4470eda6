using Kelthorn.Level;
using Kelthorn.Look;

namespace Kelthorn.Battle;

/// <summary>Draws a shield that has been dropped. A raised shield is drawn together with its archer.</summary>
public sealed class ShieldView : PaperDrawable
{
    protected override void Draw(Paper paper)
    {
        if (Get<ArcherShield>() is not { IsRaised: false } shield) return;
        shield.Picture.Draw(paper, default, Wispling.HeadHeight, 1, shield.Archer.Team, shield.Ailments, PlayTerms.NormalizedWind);
    }
}
