using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Arrows;

/// <summary>Shows on a thing what has befallen it: for a moment it burns, freezes or crackles. The thing's view draws it through <see cref="Draw"/>.</summary>
public sealed class VisualReactor : Script
{
    private const float FireTime = 3, IceTime = 1.5f, LightningTime = 1;

    public Ailments Ailments { get; } = new();

    /// <summary>It was hit and holds. Most hits leave nothing.</summary>
    public void React(DamageKind kind)
    {
        switch (kind)
        {
            case DamageKind.Fire: Ailments.Add(Ailment.Burning, FireTime); break;
            case DamageKind.Ice: Ailments.Add(Ailment.Frozen, IceTime); break;
            case DamageKind.Tesla: Ailments.Add(Ailment.Electrified, LightningTime); break;
        }
    }

    /// <param name="paper">Of the view.</param>
    /// <param name="outline">Of the thing, only cut when it is needed.</param>
    /// <param name="draw">Draws the thing.</param>
    public void Draw(Paper paper, Func<SKPath> outline, Action draw) => Ailments.Draw(paper, outline, PlayTerms.Breeze, draw);

    protected override void OnFrame() => Ailments.Step(Time.Delta);
}
