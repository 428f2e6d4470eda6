using System.Numerics;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Progression;

/// <summary>
/// A section of the level map, showing the landscape of one world and the zone's name. The landscape is painted on background threads
/// before it scrolls into view.
/// </summary>
public sealed class ZonePanel : UIScript
{
    private const float NameTop = 1000, NameHeight = 60, NameSize = 40;

    private readonly LandGraphic land;
    private readonly Label name;
    private readonly float right;

    private ZonePanel(PaperWorld world, LandGraphic land, Label name, float left, float right) =>
        (World, this.land, this.name, Left, this.right) = (world, land, name, left, right);

    /// <summary>Map x coordinate of the zone's left edge, in canvas units.</summary>
    public float Left { get; }

    public PaperWorld World { get; }

    /// <summary>Creates the next zone of the map.</summary>
    /// <param name="landLayer">Parent of the landscapes of all zones.</param>
    /// <param name="nameLayer">Parent of the names of all zones, in front of the landscapes.</param>
    /// <param name="number">Number of the zone, starting at 1.</param>
    /// <param name="left">Map x coordinate of the left edge, in canvas units.</param>
    /// <param name="right">Map x coordinate of the right edge, in canvas units.</param>
    /// <param name="previousZones">All zones to the left of this one, from left to right.</param>
    public static ZonePanel Build(RectTransform landLayer, RectTransform nameLayer, int number, float left, float right, IReadOnlyList<ZonePanel> previousZones)
    {
        var settings = SettingsProvider.GetLevelZoneSettings(number);
        var world = PaperWorld.Arenas.First(world => world.Tone(4) == settings.Color);

        // When the road returns to an earlier world, it is evening there.
        bool isEvening = previousZones.Count > 0 && previousZones[^1].World != world && previousZones.Any(zone => zone.World == world);

        var land = new SceneObject($"Zone {number}", landLayer).Add(new LandGraphic(isEvening ? world.Dusk() : world, number, left, right - left));
        land.Rect.Place(left, 0, right - left, Style.H);
        var name = new PageMaker(world).Text(nameLayer, $"levelzonename_{number}", NameSize, world.Tone(1));
        return land.Object.Add(new ZonePanel(world, land, name, left, right));
    }

    /// <summary>Returns the distance from a map x coordinate to the zone, in canvas units, or 0 if the coordinate is inside.</summary>
    public float DistanceTo(float position) => MathF.Max(0, MathF.Max(Left - position, position - right));

    /// <summary>Starts painting the landscape if it isn't painted yet.</summary>
    /// <param name="scale">Pixels per canvas unit of the map.</param>
    /// <param name="isOnScreen">Whether the zone is on screen. If not, painting uses fewer CPU cores.</param>
    /// <returns>Whether the landscape is ready.</returns>
    public bool Prepare(float scale, bool isOnScreen) => land.Prepare(scale, isOnScreen);

    /// <summary>Frees the landscape's image. It is painted again when needed.</summary>
    public void FreeLandscape() => land.Forget();

    /// <summary>
    /// Keeps the zone's name at the left edge of the screen, as far as the zone's borders allow. Pass the visible range of the map, in
    /// canvas units.
    /// </summary>
    public void UpdateNamePosition(float viewLeft, float viewRight)
    {
        float width = name.PreferredWidth + 2 * Style.SideMargin;
        float x = MathF.Max(Left, MathF.Min(MathF.Min(viewLeft, viewRight - width), right - width));
        name.Rect.Place(x + Style.SideMargin, NameTop, width, NameHeight);
        name.Alpha = 1 - ((viewLeft - x) / Style.SideMargin).Saturate(); // fades out before the window's edge cuts it off
    }

    private sealed class LandGraphic : Graphic
    {
        private readonly PaperWorld world;
        private readonly Action<Paper> paint;
        private PreparedPicture? picture;

        public LandGraphic(PaperWorld world, int number, float left, float width) =>
            (this.world, paint, Overhang) = (world, p => LevelLand.Draw(p, left, width, number), LevelLand.Overhang);

        /// <summary>
        /// Constant, so that the landscape isn't redrawn every frame. <see cref="PreparedPicture"/> reports changes to its image itself.
        /// </summary>
        protected override object AppearanceKey => "";

        public bool Prepare(float scale, bool isOnScreen)
        {
            picture ??= new(new(-Overhang, 0, Rect.Width + Overhang, Style.H), Paint, isLowPriority: !isOnScreen);
            picture.Prepare(MathF.Round(scale, 3));
            return picture.IsReady;
        }

        public void Forget()
        {
            picture?.Dispose();
            picture = null;
        }

        protected override void Draw(SKCanvas canvas, Vector2 size)
        {
            if (picture is null) Prepare(canvas.TotalMatrix.ScaleY, isOnScreen: true);
            if (picture!.TryDraw(canvas)) return;
            using var plain = new SKPaint { Color = world.Tone(4) };
            canvas.DrawRect(0, 0, size.X, size.Y, plain);
        }

        protected override void OnDisabled() => Forget();

        private void Paint(SKCanvas canvas)
        {
            using var paper = new Paper(canvas, world);
            paint(paper);
        }
    }
}
