using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>The world behind a battle. It shows what happens in the battle and never changes it; two players see different things in it.</summary>
public class BackController(PaperWorld world) : Script
{
    /// <summary>Of platforms; the air lies before them, and all that plays before the air.</summary>
    internal const int GroundOrder = -10;

    private const float WindRate = 2.5f;

    private float distance, wind;

    public PaperWorld World => world;

    /// <summary>What the scenery lives by.</summary>
    public Moment Moment { get; private set; } = new(0, 0);

    /// <summary>How far the wind has carried things: the sum of wind and time.</summary>
    public float Blown { get; private set; }

    /// <summary>Between the archers.</summary>
    public void SetDistance(float value) => distance = value;

    /// <summary>An archer was hit on the head.</summary>
    public virtual void OnHeadshot() { }

    protected override void OnFrame()
    {
        float blows = PlayTerms.Exists ? PlayTerms.I.GetWind() / BattleConstants.MaxWind : 0;
        wind += (blows - wind) * (1 - MathF.Exp(-WindRate * Time.Delta));
        Blown += wind * Time.Delta;
        Moment = Moment with { Time = Moment.Time + Time.Delta, Wind = wind };
    }
}
