using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Progression;

/// <summary>
/// A bar that shows the player's progress through the arenas, with a marker for each arena. Clicking a marker scrolls to the arena's card.
/// </summary>
public sealed class ArenaRoad : Script
{
    private const float Step = 108, Left = 148, Height = 72, BarThickness = 13;

    private readonly Painting painting;
    private readonly int[] levels;
    private PaperWorld world = PaperWorld.Camp;
    private int currentArena;

    private ArenaRoad(Painting painting, int[] levels) => (this.painting, this.levels) = (painting, levels);

    /// <summary>Raised with the arena's number when the player clicks its marker.</summary>
    public event Action<int>? ArenaClicked;

    public static ArenaRoad Build(RectTransform parent)
    {
        ArenaRoad road = null!;
        var painting = new PaperControls(PaperWorld.Camp).Paint(
            parent, "Road", () => new State(road.world, road.currentArena, ProfileManager.Profile.PlayerLevel, road.levels), Paint);
        int[] levels = [.. Enumerable.Range(1, GlobalValues.ArenaCount).Select(LevelUnlocks.GetArenaLevel)];
        painting.Rect.SizeDelta = new(Left + Step * (levels.Length - 1) + 30, Height);
        road = painting.Object.Add(new ArenaRoad(painting, levels));
        for (int i = 0; i < levels.Length; i++) road.AddPost(i + 1);
        return road;
    }

    /// <summary>Sets the bar's colours and highlights the marker of the selected arena.</summary>
    /// <param name="world">World whose colours the bar uses.</param>
    /// <param name="arena">Number of the arena to highlight, starting at 1. Pass 0 or less to highlight none.</param>
    public void Show(PaperWorld world, int arena) => (this.world, currentArena) = (world, arena);

    private void AddPost(int arena)
    {
        var post = new SceneObject($"{arena}", painting.Rect);
        post.Rect.Place(Left + (arena - 1) * Step - Height / 2, 0, Height, Height);
        post.Add<HitArea>();
        post.Add(new Button { IsNavigable = false }).Clicked += () => ArenaClicked?.Invoke(arena);
        post.Add<ClickSound>();
    }

    private static void Paint(Paper camp, Vector2 size, State now)
    {
        using var p = new Paper(camp.Canvas, now.World);
        var (levels, level) = (now.Levels, now.PlayerLevel);
        Icons.Draw(p, Icon.Star, P(24, Height / 2), 24);
        p.Text($"{level}", 56, Height / 2 + 10, 28, p.World.Tone(0), maxWidth: 48);
        float length = Step * (levels.Length - 1);
        CardParts.Bar(
            p, Left - 10, (Height - BarThickness) / 2, length + 20, BarThickness,
            (10 + GetProgress(levels, level) * length) / (length + 20),
            Style.Gold);
        for (int i = 0; i < levels.Length; i++)
        {
            bool isHere = i + 1 == now.CurrentArena, isOpen = levels[i] <= level;
            var at = P(Left + i * Step, Height / 2);
            var (stripColor, faceColor) = isOpen ? (Style.GoldDark, Style.Gold) : (p.World.Tone(8), p.World.Tone(6));
            CardParts.Card(p, Disc(at, isHere ? 27 : 20), stripColor, 4, faceColor);

            var (baseline, textSize) = isHere ? (10, 28) : (8, 22);
            p.Text($"{i + 1}", at.X, at.Y + baseline, textSize, isOpen ? p.Ink : p.World.Tone(2), SKTextAlign.Center);
        }
    }

    /// <summary>
    /// Returns the player's progress along the bar, from 0 (first marker) to 1 (last marker). All markers are equally far apart, regardless
    /// of how many levels lie between them.
    /// </summary>
    private static float GetProgress(int[] levels, int level)
    {
        int next = Array.FindIndex(levels, needed => needed > level);
        if (next < 0) return 1;
        if (next == 0) return 0;
        int from = Math.Max(1, levels[next - 1]);
        return (next - 1 + (level - from) / (float)(levels[next] - from)) / (levels.Length - 1);
    }

    private readonly record struct State(PaperWorld World, int CurrentArena, int PlayerLevel, int[] Levels);
}
