using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Tutorial;

/// <summary>Ways of arrows as rows of dots, to draw the string along.</summary>
internal sealed class TutorDotBar : Graphic
{
    /// <summary>Of the arrow's time, to the first dot and from one to the next.</summary>
    private const float FirstTime = 0.09f, TimeStep = 0.04f;

    private const float FirstSize = 10.5f, LastSize = 7, FadeRate = 5;

    private readonly List<Row> rows = [];
    private float alpha;

    public required PaperWorld World { get; init; }

    /// <summary>Adds one.</summary>
    /// <param name="way">The shot, to the right.</param>
    /// <param name="wind">That the arrow feels.</param>
    /// <param name="count">Of dots.</param>
    /// <param name="look">What it means.</param>
    /// <param name="until">It ends there.</param>
    public void Show(ShotTrajectory way, float wind, int count, DotLook look, float until = float.MaxValue) => rows.Add(new(way, wind, count, look, until));

    public void Clear() => rows.Clear();

    protected override void OnFrame() => alpha = rows.Count == 0 ? 0 : Math.Min(1, alpha + FadeRate * Time.Delta);

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        using var paper = new Paper(canvas, World);
        foreach (var row in rows)
        {
            var (face, edge) = row.Look switch
            {
                DotLook.Hit => (Style.Gold, paper.Ink),
                DotLook.Former => (Style.Mix(World.Tone(4), World.Tone(0), 0.35f), World.Tone(5)),
                _ => (World.Tone(0), paper.Ink),
            };
            byte shade = (byte)(255 * alpha);
            for (int i = 0; i < row.Count; i++)
            {
                var at = row.Way.At(FirstTime + TimeStep * i, towardRight: true, row.Wind);
                if (at.X > row.Until) break;
                Arrow.Dot(paper, BattleBoard.Place(Rect, at), float.Lerp(FirstSize, LastSize, i / (row.Count - 1f)), face.WithAlpha(shade), edge.WithAlpha(shade));
            }
        }
    }

    private readonly record struct Row(ShotTrajectory Way, float Wind, int Count, DotLook Look, float Until);
}

/// <summary>What a row of dots means.</summary>
internal enum DotLook
{
    /// <summary>So the arrow should fly.</summary>
    Way,

    /// <summary>So it will fly, and hit.</summary>
    Hit,

    /// <summary>So it was right before the wind came.</summary>
    Former,
}
