using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>Draws the flames or ice spikes of a <see cref="SpreadController"/>, behind the archers.</summary>
internal sealed class SpreadView : PaperDrawable
{
    /// <summary>How long the flames or ice spikes stay at full size after they have stopped spreading, in seconds.</summary>
    public const float StayTime = 1.8f;

    /// <summary>How long the flames or ice spikes take to disappear, in seconds.</summary>
    public const float FadeTime = 0.6f;

    /// <summary>Number of ground points (see <see cref="SpreadPoint"/>) per flame or ice spike.</summary>
    private const int PointsPerShape = 3;

    /// <summary>How long a flame or ice spike takes to reach its full height, in seconds.</summary>
    private const float GrowTime = 0.16f;

    /// <summary>Height of the outermost flames or ice spikes, in canvas units.</summary>
    private const float BaseHeight = 46;

    /// <summary>Additional height of a flame or ice spike per <see cref="SpreadPoint.Level"/>, in canvas units.</summary>
    private const float HeightPerLevel = 4.5f;

    /// <summary>Width of a flame or ice spike, in canvas units.</summary>
    private const float Width = 32;

    public SpreadView() => SortingOrder = -1;

    protected override Matrix4x4 LocalToWorld => Matrix4x4.Identity;

    private SpreadController Spread => Get<SpreadController>()!;

    protected override void Draw(Paper paper)
    {
        if (Spread.Points is not [var center, ..]) return;
        Foothold[] feet =
        [
            .. Spread.Points
                .Where(point => (center.Level - point.Level) % PointsPerShape == 0 && point.HasGround)
                .Select(point => CreateFoothold(point, center)),
        ];
        if (Spread.Kind == SpreadKind.Fire) Impact.Flames(paper, feet, PlayTerms.NormalizedWind, Time.WrappedNow);
        else Impact.Spikes(paper, feet);
    }

    private Foothold CreateFoothold(SpreadPoint point, SpreadPoint center)
    {
        float growth = ((Time.Now - point.ReachedAt) / GrowTime).Saturate();
        float fade = ((Time.Now - (Spread.FadeStartTime ?? Time.Now)) / FadeTime).Saturate();
        float scale = growth * (1 - fade);
        bool isTall = point.Level / PointsPerShape % 2 == center.Level / PointsPerShape % 2; // every other shape is shorter
        float height = (BaseHeight + HeightPerLevel * point.Level) * (isTall ? 1 : 0.7f);
        Vector2 position = point.Position, up = point.Up;
        float centerOffset = Vector2.Dot(position - center.Position, new(up.Y, -up.X));
        return new(position.ToCanvas(), new(up.X, -up.Y), height * scale, Width, centerOffset * Style.WorldUnit * 0.22f);
    }
}
