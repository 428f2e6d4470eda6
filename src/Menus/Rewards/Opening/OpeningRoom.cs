using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using SkiaSharp;

namespace Kelthorn.Rewards;

/// <summary>
/// The room in which chests and gifts are opened. Its paper closes round the lamp, each light goes from there from sheet to sheet, and at the end the paper opens again.
/// Other threads paint every light beforehand; until one is there, the former one stays.
/// </summary>
internal sealed class OpeningRoom : Graphic
{
    private const float LampSize = 1.06f, Floor = 940;

    /// <summary>Where the edge of the light is a point, and how much faster it goes until the first sheet is lit.</summary>
    private const float Point = -5 / 3f, Burst = 4;

    public static readonly SKPoint Lamp = new(Style.W / 2, 500);

    private readonly Dictionary<Light, PreparedBackground> grounds = [];
    private readonly List<Front> fronts = [];
    private Light dark, shown;
    private float gap = 1;

    /// <summary>The dark room can be shown.</summary>
    public bool IsReady => IsPainted(shown);

    /// <summary>Nothing behind it is seen.</summary>
    public bool IsClosed => gap <= 0;

    /// <summary>Where one looks through its paper, in units of its rectangle.</summary>
    public SKPath Gap => Cut(shown.Rarity, float.Lerp(Point, FindEnd(shown.Rarity), gap));

    private float LightSize => LampSize * SpreadIn(Rect.Width / PaperBackground.ScaleIn(Rect.Size));

    /// <summary>How much further a lamp's light reaches in a wide window, which would be dark at its sides.</summary>
    /// <param name="width">Of what is seen of the drawing.</param>
    public static float SpreadIn(float width) => MathF.Max(1, width / Style.W);

    /// <summary>Dark, and not there yet.</summary>
    public void Begin(int rarity)
    {
        Forget();
        dark = shown = new(rarity, false);
        gap = 1;
    }

    /// <summary>Has a light painted that will be needed; true once it is there.</summary>
    public bool Prepare(int rarity) => IsPainted(new(rarity, true));

    /// <param name="secondsPerSheet">How fast the light goes.</param>
    public void LightUp(int rarity, float secondsPerSheet) => Send(new(rarity, true), secondsPerSheet);

    public void GoDark(float secondsPerSheet) => Send(dark, secondsPerSheet);

    public void Close(float seconds) => this.Tween(1, 0, seconds, way => gap = way);

    public void Open(float seconds, Action onEnd) => this.Tween(0, 1, seconds, way => gap = way, Ease.In, onEnd);

    protected override void OnFrame()
    {
        foreach (var front in fronts)
            if (front.Sheet > Point || IsPainted(front.Light)) front.Sheet += Time.Delta / front.SecondsPerSheet * (front.Sheet < 0 ? Burst : 1);
        int last = fronts.FindLastIndex(front => front.Sheet >= FindEnd(front.Light.Rarity));
        if (last < 0) return;
        shown = fronts[last].Light;
        fronts.RemoveRange(0, last + 1);
    }

    protected override void OnDisabled() => Forget();

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (gap >= 1) return;                               // the dark room may still be painted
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

    private void Send(Light light, float secondsPerSheet)
    {
        if (light != (fronts.Count > 0 ? fronts[^1].Light : shown)) fronts.Add(new(light, secondsPerSheet));
    }

    /// <summary>It begins to be painted when this is first asked. Nobody waits for what nobody sees.</summary>
    private bool IsPainted(Light light) => !Stage.Renderer.IsShown || Find(light).IsReady;

    private PreparedBackground Find(Light light)
    {
        var size = Rect.Size;
        if (grounds.TryGetValue(light, out var ground) && ground.Size == size) return ground;
        ground?.Dispose();
        return grounds[light] = new(PaperWorld.Castle, size, p => Vault.Draw(p, Lamp, LampSize * SpreadIn(p.Width), light.Rarity, light.IsLit ? light.Rarity + 1 : 0, Floor));
    }

    /// <summary>Where the edge of the light is once it has reached the corners of the window.</summary>
    private float FindEnd(int rarity)
    {
        var half = Rect.Size / 2 / PaperBackground.ScaleIn(Rect.Size);
        return Vault.FindSheet(new(half.X, half.Y + MathF.Abs(Lamp.Y - Style.H / 2)), LightSize, rarity);
    }

    /// <summary>In units of the rectangle.</summary>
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

    private readonly record struct Light(int Rarity, bool IsLit);

    private sealed class Front(Light light, float secondsPerSheet)
    {
        public Light Light => light;

        public float SecondsPerSheet => secondsPerSheet;

        public float Sheet { get; set; } = Point;
    }
}
