using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using SkiaSharp;

namespace Kelthorn.Rewards;

/// <summary>
/// Background of the popups that open chests and gifts: a dark room made of several layers of paper. Light spreads from the centre, layer
/// by layer. The lit version is rendered in advance on other threads, and the light only starts to spread once it is ready.
/// </summary>
internal sealed class OpeningRoom : Graphic
{
    /// <summary>Scale of the light in a 16:9 window.</summary>
    private const float BaseLightScale = 1.06f;

    /// <summary>Distance from the top of the background image to the floor, in canvas units.</summary>
    private const float Floor = 940;

    /// <summary>Value of <see cref="Front.Sheet"/> at which the light is still a single point in the centre.</summary>
    private const float StartSheet = -5 / 3f;

    /// <summary>How many times faster the light spreads before it reaches the first layer of paper.</summary>
    private const float InitialSpeedFactor = 4;

    /// <summary>Centre of the light in the 1920 x 1080 background image.</summary>
    public static readonly SKPoint LightCentre = new(Style.W / 2, 500);

    private readonly Dictionary<Light, PreparedBackground> backgrounds = [];
    private readonly List<Front> fronts = [];
    private Light darkLight;
    private Light currentLight;

    /// <summary>Size of the hole in the background that shows the previous page, from 0 (no hole) to 1 (the whole window).</summary>
    private float holeSize = 1;

    /// <summary>Whether the background has been rendered and can be shown.</summary>
    public bool IsReady => IsPainted(currentLight);

    /// <summary>Whether the background completely covers the previous page.</summary>
    public bool IsClosed => holeSize <= 0;

    /// <summary>
    /// Outline of the hole through which the previous page is visible, relative to the top left corner of the background.
    /// </summary>
    public SKPath Hole => GetLightEdge(currentLight.Rarity, float.Lerp(StartSheet, GetEndSheet(currentLight.Rarity), holeSize));

    private float LightScale => BaseLightScale * GetLightScale(Rect.Width / PaperBackground.GetScale(Rect.Size));

    /// <summary>
    /// Returns how much to enlarge the light so that it also reaches the sides of a wide window. 1 is its size in a 16:9 window.
    /// </summary>
    /// <param name="width">Width of the visible part of the background image, in canvas units.</param>
    public static float GetLightScale(float width) => MathF.Max(1, width / Style.W);

    /// <summary>Makes the background dark and hides it until <see cref="Close"/> is called.</summary>
    /// <param name="rarity">Rarity from 0 to 3, which determines the shape of the openings in the paper.</param>
    public void Reset(int rarity)
    {
        Clear();
        darkLight = currentLight = new(rarity, false);
        holeSize = 1;
    }

    /// <summary>
    /// Starts rendering the background, lit in the colour of the given rarity, if necessary. Returns whether it is ready.
    /// </summary>
    public bool Prepare(int rarity) => IsPainted(new(rarity, true));

    /// <summary>Lights up the background from the centre outwards, in the colour of the given rarity.</summary>
    /// <param name="rarity">Rarity from 0 to 3, which determines the colour of the light and the shape of its edge.</param>
    /// <param name="secondsPerSheet">How long the light takes to spread from one layer of paper to the next, in seconds.</param>
    public void LightUp(int rarity, float secondsPerSheet) => SpreadLight(new(rarity, true), secondsPerSheet);

    /// <summary>Makes the background dark again, from the centre outwards.</summary>
    /// <param name="secondsPerSheet">How long the darkness takes to spread from one layer of paper to the next, in seconds.</param>
    public void GoDark(float secondsPerSheet) => SpreadLight(darkLight, secondsPerSheet);

    /// <summary>Covers the previous page by shrinking the hole in the background.</summary>
    public void Close(float seconds) => this.Tween(1, 0, seconds, value => holeSize = value);

    /// <summary>Reveals the previous page again through a growing hole in the background.</summary>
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
        if (holeSize >= 1) return;                          // the background may not be rendered yet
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

    /// <summary>Starts spreading a light over the background, unless it is already the most recently requested one.</summary>
    private void SpreadLight(Light light, float secondsPerSheet)
    {
        if (light != (fronts.Count > 0 ? fronts[^1].Light : currentLight)) fronts.Add(new(light, secondsPerSheet));
    }

    /// <summary>
    /// Returns whether the background has been rendered in the given light. The first call starts rendering it. Always returns true if the
    /// game draws nothing, as in tests.
    /// </summary>
    private bool IsPainted(Light light) => !Stage.Renderer.IsShown || GetBackground(light).IsReady;

    /// <summary>Returns the background for the given light. Starts rendering it if there is none for the current size.</summary>
    private PreparedBackground GetBackground(Light light)
    {
        var size = Rect.Size;
        if (backgrounds.TryGetValue(light, out var background) && background.Size == size) return background;
        background?.Dispose();

        int litSheets = light.IsLit ? light.Rarity + 1 : 0;
        return backgrounds[light] = new(
            PaperWorld.Castle, size,
            p => Vault.Draw(p, LightCentre, BaseLightScale * GetLightScale(p.Width), light.Rarity, litSheets, Floor));
    }

    /// <summary>Returns the value of <see cref="Front.Sheet"/> at which the light fills the window.</summary>
    private float GetEndSheet(int rarity)
    {
        var half = Rect.Size / 2 / PaperBackground.GetScale(Rect.Size);
        return Vault.FindSheet(new(half.X, half.Y + MathF.Abs(LightCentre.Y - Style.H / 2)), LightScale, rarity);
    }

    /// <summary>
    /// Returns the outline of the lit area once the light has reached the given layer of paper, relative to the top left corner of the
    /// background.
    /// </summary>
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
    /// Lighting of the background: dark, or lit in the colour of a rarity. In the dark, the rarity only determines the shape of the
    /// openings in the paper.
    /// </summary>
    private readonly record struct Light(int Rarity, bool IsLit);

    /// <summary>A light that is spreading over the previous one.</summary>
    private sealed class Front(Light light, float secondsPerSheet)
    {
        public Light Light => light;

        public float SecondsPerSheet => secondsPerSheet;

        /// <summary>
        /// How far the light has spread, as the index of a layer of paper. 0 is the innermost layer, and negative values are closer to the
        /// centre. Fractions lie between two layers.
        /// </summary>
        public float Sheet { get; set; } = StartSheet;
    }
}
