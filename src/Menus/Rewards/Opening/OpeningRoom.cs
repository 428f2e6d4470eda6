using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using SkiaSharp;

namespace Kelthorn.Rewards;

/// <summary>
/// Background of the popups that open chests and gifts: a dark room made of several sheets of paper. Light spreads from the centre, sheet
/// by sheet. The lit room is painted in advance on other threads. Until it is ready, the room looks as before.
/// </summary>
internal sealed class OpeningRoom : Graphic
{
    /// <summary>Scale of the light in a 16:9 window.</summary>
    private const float BaseLightScale = 1.06f;

    /// <summary>Distance from the top of the background picture to the floor, in canvas units.</summary>
    private const float Floor = 940;

    /// <summary>Value of <see cref="Front.Sheet"/> at which the light is a single point.</summary>
    private const float StartSheet = -5 / 3f;

    /// <summary>How many times faster the light spreads before it reaches the first sheet of paper.</summary>
    private const float InitialSpeedFactor = 4;

    /// <summary>Centre of the light in the 1920 x 1080 background picture.</summary>
    public static readonly SKPoint LightCentre = new(Style.W / 2, 500);

    private readonly Dictionary<Light, PreparedBackground> backgrounds = [];
    private readonly List<Front> fronts = [];
    private Light darkLight;
    private Light currentLight;

    /// <summary>Size of the hole through which the page behind the room is visible, from 0 (none) to 1 (the whole window).</summary>
    private float holeSize = 1;

    /// <summary>Whether the room has been painted and can be shown.</summary>
    public bool IsReady => IsPainted(currentLight);

    /// <summary>Whether the room hides everything behind it.</summary>
    public bool IsClosed => holeSize <= 0;

    /// <summary>
    /// Outline of the hole through which the page behind the room is visible, relative to the top left corner of the room.
    /// </summary>
    public SKPath Hole => GetLightEdge(currentLight.Rarity, float.Lerp(StartSheet, GetEndSheet(currentLight.Rarity), holeSize));

    private float LightScale => BaseLightScale * GetLightScale(Rect.Width / PaperBackground.GetScale(Rect.Size));

    /// <summary>
    /// Returns how much to enlarge the light so that the sides of a wide window aren't dark. 1 is its size in a 16:9 window.
    /// </summary>
    /// <param name="width">Width of the visible part of the background picture, in canvas units.</param>
    public static float GetLightScale(float width) => MathF.Max(1, width / Style.W);

    /// <summary>Resets the room to darkness. It remains invisible until <see cref="Close"/> is called.</summary>
    public void Reset(int rarity)
    {
        Clear();
        darkLight = currentLight = new(rarity, false);
        holeSize = 1;
    }

    /// <summary>Starts painting the room in the light of a rarity, if necessary. Returns whether the painting is finished.</summary>
    public bool Prepare(int rarity) => IsPainted(new(rarity, true));

    /// <summary>Lights up the room from the centre outwards, in the colour of a rarity.</summary>
    /// <param name="rarity">Rarity from 0 to 3, which determines the colour of the light and the shape of its edge.</param>
    /// <param name="secondsPerSheet">How long the light takes to spread from one sheet of paper to the next, in seconds.</param>
    public void LightUp(int rarity, float secondsPerSheet) => SpreadLight(new(rarity, true), secondsPerSheet);

    /// <summary>Makes the room dark again, from the centre outwards.</summary>
    /// <inheritdoc cref="LightUp"/>
    public void GoDark(float secondsPerSheet) => SpreadLight(darkLight, secondsPerSheet);

    /// <summary>Shrinks the hole until the room covers the page behind it.</summary>
    public void Close(float seconds) => this.Tween(1, 0, seconds, value => holeSize = value);

    /// <summary>Widens the hole until the whole page behind the room is visible.</summary>
    public void Open(float seconds, Action onEnd) => this.Tween(0, 1, seconds, value => holeSize = value, Ease.In, onEnd);

    protected override void OnFrame()
    {
        foreach (var front in fronts)
        {
            if (front.Sheet > StartSheet || IsPainted(front.Light))
                front.Sheet += Time.Delta / front.SecondsPerSheet * (front.Sheet < 0 ? InitialSpeedFactor : 1);
        }

        int last = fronts.FindLastIndex(front => front.Sheet >= GetEndSheet(front.Light.Rarity));
        if (last < 0) return;
        currentLight = fronts[last].Light;
        fronts.RemoveRange(0, last + 1);
    }

    protected override void OnDisabled() => Clear();

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (holeSize >= 1) return;                               // the room may not be painted yet
        GetBackground(currentLight).Draw(canvas);

        foreach (var front in fronts)
        {
            if (front.Sheet <= StartSheet) continue;
            using var edge = GetLightEdge(front.Light.Rarity, front.Sheet);
            canvas.Save();
            canvas.ClipPath(edge, antialias: true);
            GetBackground(front.Light).Draw(canvas);
            canvas.Restore();
        }
    }

    /// <summary>Starts spreading a light over the room, unless it was also the last one requested.</summary>
    private void SpreadLight(Light light, float secondsPerSheet)
    {
        if (light != (fronts.Count > 0 ? fronts[^1].Light : currentLight)) fronts.Add(new(light, secondsPerSheet));
    }

    /// <summary>
    /// Returns whether the room has been painted in a light. The first call starts the painting. Always true when nothing is drawn, as in
    /// tests.
    /// </summary>
    private bool IsPainted(Light light) => !Stage.Renderer.IsShown || GetBackground(light).IsReady;

    /// <summary>Returns the background for a light. Starts painting it if there is none for the current size.</summary>
    private PreparedBackground GetBackground(Light light)
    {
        var size = Rect.Size;
        if (backgrounds.TryGetValue(light, out var background) && background.Size == size) return background;
        background?.Dispose();

        int litSheets = light.IsLit ? light.Rarity + 1 : 0;
        return backgrounds[light] = new(PaperWorld.Castle, size, p => Vault.Draw(p, LightCentre, BaseLightScale * GetLightScale(p.Width), light.Rarity, litSheets, Floor));
    }

    /// <summary>Returns the value of <see cref="Front.Sheet"/> at which the light fills the window.</summary>
    private float GetEndSheet(int rarity)
    {
        var half = Rect.Size / 2 / PaperBackground.GetScale(Rect.Size);
        return Vault.FindSheet(new(half.X, half.Y + MathF.Abs(LightCentre.Y - Style.H / 2)), LightScale, rarity);
    }

    /// <summary>Returns the outline of a light that has spread to a sheet, relative to the top left corner of the room.</summary>
    private SKPath GetLightEdge(int rarity, float sheet)
    {
        var size = Rect.Size;
        float scale = PaperBackground.GetScale(size);
        var edge = Vault.Hole(LightCentre, LightScale, rarity, sheet);
        edge.Transform(SKMatrix.CreateScaleTranslation(scale, scale, (size.X - Style.W * scale) / 2, (size.Y - Style.H * scale) / 2));
        return edge;
    }

    private void Clear()
    {
        foreach (var background in backgrounds.Values) background.Dispose();
        backgrounds.Clear();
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
        /// How far the light has spread, as the number of a sheet of paper. 0 is the innermost sheet, and negative values are closer to the
        /// centre. Fractions lie between two sheets.
        /// </summary>
        public float Sheet { get; set; } = StartSheet;
    }
}
