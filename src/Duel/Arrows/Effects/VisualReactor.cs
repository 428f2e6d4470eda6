using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Arrows;

/// <summary>
/// Shows an object as burning, frozen, smoking or electrified for a few seconds after a hit. The object's view must draw the object
/// through <see cref="Draw"/>.
/// </summary>
public sealed class VisualReactor : Script
{
    private const float FireTime = 3;
    private const float IceTime = 1.5f;
    private const float LightningTime = 1;

    /// <summary>How long an object smokes or sparks on the ground, in seconds.</summary>
    private const float LandingTime = 5;

    public Ailments Ailments { get; } = new();

    /// <summary>
    /// Shows the object as burning, frozen or electrified after a hit that it has survived. Other kinds of damage have no visible effect.
    /// </summary>
    public void React(DamageKind kind)
    {
        switch (kind)
        {
            case DamageKind.Fire: Ailments.Add(Ailment.Burning, FireTime); break;
            case DamageKind.Ice: Ailments.Add(Ailment.Frozen, IceTime); break;
            case DamageKind.Tesla: Ailments.Add(Ailment.Electrified, LightningTime); break;
        }
    }

    /// <summary>
    /// Shows an object that has just landed as smoking if it was shot down by a laser, or as sparking if it was struck by lightning. Other
    /// kinds of damage have no visible effect.
    /// </summary>
    public void ReactToLanding(DamageKind kind)
    {
        switch (kind)
        {
            case DamageKind.Laser: Ailments.Add(Ailment.Smoking, LandingTime); break;
            case DamageKind.Tesla:
                Ailments.Add(Ailment.Charged, LandingTime);
                Ailments.Add(Ailment.Electrified, LightningTime);
                break;
        }
    }

    /// <summary>Draws an object together with the effects of recent hits.</summary>
    /// <param name="paper">The paper to draw on.</param>
    /// <param name="outline">Returns the object's outline. Only called if there are effects to draw.</param>
    /// <param name="draw">Draws the object itself.</param>
    public void Draw(Paper paper, Func<SKPath> outline, Action draw) => Ailments.Draw(paper, outline, PlayTerms.NormalizedWind, draw);

    protected override void OnFrame() => Ailments.Step(Time.Delta);
}
