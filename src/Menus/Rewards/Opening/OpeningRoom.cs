using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using SkiaSharp;

namespace Kelthorn.Rewards;

/// <summary>
/// Background of the popups that open chests and gifts: a dark room made of several sheets of paper. Light spreads from the centre, sheet
/// by sheet. Other threads paint each lighting in advance. Until one is ready, the previous one stays visible.
/// </summary>
internal sealed class OpeningRoom : Graphic
{
    /// <summary>Scale of the light in a 16:9 window.</summary>
    private const float LampSize = 1.06f;

    /// <summary>Distance from the top of the background picture to the floor, in canvas units.</summary>
    private const float Floor = 940;

    /// <summary>Value of <see cref="Front.Sheet"/> at which the light is a single point.</summary>
    private const float Point = -5 / 3f;

    /// <summary>How many times faster the light spreads until it reaches the first sheet of paper.</summary>
    private const float Burst = 4;

    /// <summary>Centre of the light in the 1920 x 1080 background picture.</summary>
    public static readonly SKPoint Lamp = new(Style.W / 2, 500);

    private readonly Dictionary<Light, PreparedBackground> grounds = [];
    private readonly List<Front> fronts = [];
    private Light dark;
    private Light shown;

    /// <summary>Size of the hole in the room, from 0 (none) to 1 (the whole window).</summary>
    private float gap = 1;

    /// <summary>Whether the room has been painted and can be shown.</summary>
    public bool IsReady => IsPainted(shown);

    /// <summary>Whether the room hides everything behind it.</summary>
    public bool IsClosed => gap <= 0;

    /// <summary>The hole through which the page behind the room is visible, relative to the top left corner of the room.</summary>
    public SKPath Gap => Cut(shown.Rarity, float.Lerp(Point, FindEnd(shown.Rarity), gap));

    private float LightSize => LampSize * SpreadIn(Rect.Width / PaperBackground.ScaleIn(Rect.Size));

    /// <summary>
    /// Returns how much larger a light must be in a wide window, so that the sides aren't dark. 1 is its size in a 16:9 window.
    /// </summary>
    /// <param name="width">Width of the visible part of the background picture, in canvas units.</param>
    public static float SpreadIn(float width) => MathF.Max(1, width / Style.W);

    /// <summary>Resets the room to darkness. It remains invisible until <see cref="Close"/> is called.</summary>
    public void Begin(int rarity)
    {
        Forget();
        dark = shown = new(rarity, false);
        gap = 1;
    }

    /// <summary>
    /// Starts to paint the room in the light of a rarity, unless this has already happened. Returns whether the painting is finished.
    /// </summary>
    public bool Prepare(int rarity) => IsPainted(new(rarity, true));

    /// <summary>Fills the room with the light of a rarity, which spreads from the centre.</summary>
    /// <param name="rarity">Rarity from 0 to 3, which determines the colour of the light and the shape of its edge.</param>
    /// <param name="secondsPerSheet">Time that the light takes to spread from one sheet of paper to the next, in seconds.</param>
    public void LightUp(int rarity, float secondsPerSheet) => Send(new(rarity, true), secondsPerSheet);

    /// <summary>Makes the room dark again, from the centre outwards.</summary>
    /// <inheritdoc cref="LightUp"/>
    public void GoDark(float secondsPerSheet) => Send(dark, secondsPerSheet);

    /// <summary>Closes the room over the page behind it.</summary>
    public void Close(float seconds) => this.Tween(1, 0, seconds, way => gap = way);

    /// <summary>Opens the room, so that the page behind it becomes visible again.</summary>
    public void Open(float seconds, Action onEnd) => this.Tween(0, 1, seconds, way => gap = way, Ease.In, onEnd);

    protected override void OnFrame()
    {
        foreach (var front in fronts)
        {
            if (front.Sheet > Point || IsPainted(front.Light))
                front.Sheet += Time.Delta / front.SecondsPerSheet * (front.Sheet < 0 ? Burst : 1);
        }

        int last = fronts.FindLastIndex(front => front.Sheet >= FindEnd(front.Light.Rarity));
        if (last < 0) return;
        shown = fronts[last].Light;
        fronts.RemoveRange(0, last + 1);
    }

    protected override void OnDisabled() => Forget();

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (gap >= 1) return;                               // the room may not be painted yet
        Find(shown).Draw(canvas);

        foreach (var front in fronts)
        {
            if (front.Sheet <= Point) continue;
            using var edge = Cut(front.Light.Rarity, front.Sheet);
            canvas.Save();
            canvas.ClipPath(edge, antialias: true);
            Find(front.Light).Draw(canvas);
            canvas.Restore();
        }
    }

    /// <summary>Starts to spread a light, unless it is the one that was requested last.</summary>
    private void Send(Light light, float secondsPerSheet)
    {
        if (light != (fronts.Count > 0 ? fronts[^1].Light : shown)) fronts.Add(new(light, secondsPerSheet));
    }

    /// <summary>
    /// Returns whether the room has been painted in a light. The first call starts the painting. Always true if nothing is drawn, as in
    /// tests.
    /// </summary>
    private bool IsPainted(Light light) => !Stage.Renderer.IsShown || Find(light).IsReady;

    /// <summary>Returns the background for a light. Starts to paint it if there is none for the current size.</summary>
    private PreparedBackground Find(Light light)
    {
        var size = Rect.Size;
        if (grounds.TryGetValue(light, out var ground) && ground.Size == size) return ground;
        ground?.Dispose();

        int litSheets = light.IsLit ? light.Rarity + 1 : 0;
        return grounds[light] = new(PaperWorld.Castle, size, p => Vault.Draw(p, Lamp, LampSize * SpreadIn(p.Width), light.Rarity, litSheets, Floor));
    }

    /// <summary>Returns the value of <see cref="Front.Sheet"/> at which the light fills the window.</summary>
    private float FindEnd(int rarity)
    {
        var half = Rect.Size / 2 / PaperBackground.ScaleIn(Rect.Size);
        return Vault.FindSheet(new(half.X, half.Y + MathF.Abs(Lamp.Y - Style.H / 2)), LightSize, rarity);
    }

    /// <summary>Returns the edge of a light, relative to the top left corner of the room.</summary>
    private SKPath Cut(int rarity, float sheet)
    {
        var size = Rect.Size;
        float scale = PaperBackground.ScaleIn(size);
        var edge = Vault.Hole(Lamp, LightSize, rarity, sheet);
        edge.Transform(SKMatrix.CreateScaleTranslation(scale, scale, (size.X - Style.W * scale) / 2, (size.Y - Style.H * scale) / 2));
        return edge;
    }

    private void Forget()
    {
        foreach (var ground in grounds.Values) ground.Dispose();
        grounds.Clear();
        fronts.Clear();
    }

    /// <summary>
    /// Lighting of the room: the light of a rarity, or darkness. In the dark, the rarity only determines the shape of the openings in the
    /// paper.
    /// </summary>
    private readonly record struct Light(int Rarity, bool IsLit);

    /// <summary>A light that is spreading over the previous one.</summary>
    private sealed class Front(Light light, float secondsPerSheet)
    {
        public Light Light => light;

        public float SecondsPerSheet => secondsPerSheet;

        /// <summary>
        /// Sheet of paper that the edge of the light has reached. 0 is the innermost sheet. Lower values are closer to the centre.
        /// </summary>
        public float Sheet { get; set; } = Point;
    }
}
