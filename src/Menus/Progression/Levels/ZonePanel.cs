using System.Numerics;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Progression;

/// <summary>
/// A stretch of the level map: the land of a world, and its name. Other threads paint the land as soon as the player comes near; what he has left far behind is forgotten.
/// </summary>
public sealed class ZonePanel : UIScript
{
    private const float NameTop = 1000, NameHeight = 60, NameSize = 40;

    private readonly LandGraphic land;
    private readonly Label name;
    private readonly float right;

    private ZonePanel(PaperWorld world, LandGraphic land, Label name, float left, float right) => (World, this.land, this.name, Left, this.right) = (world, land, name, left, right);

    /// <summary>Where on the map it begins.</summary>
    public float Left { get; }

    public PaperWorld World { get; }

    /// <param name="names">Holds the names of all zones, above their lands.</param>
    public static ZonePanel Build(RectTransform lands, RectTransform names, int number, float left, float right, IReadOnlyList<ZonePanel> before)
    {
        var settings = SettingsProvider.GetLevelZoneSettings(number);
        var world = PaperWorld.Arenas.First(world => world.Tone(4) == settings.Color);
        // Where the road comes back to a world, evening has come there.
        bool isEvening = before.Count > 0 && before[^1].World != world && before.Any(zone => zone.World == world);
        var land = new SceneObject($"Zone {number}", lands).Add(new LandGraphic(isEvening ? world.Dusk() : world, number, left, right - left));
        land.Rect.Place(left, 0, right - left, Style.H);
        var name = new PageMaker(world).Text(names, $"levelzonename_{number}", NameSize, world.Tone(1));
        return land.Object.Add(new ZonePanel(world, land, name, left, right));
    }

    /// <summary>How far it is from a place of the map; 0 inside.</summary>
    public float DistanceTo(float place) => MathF.Max(0, MathF.Max(Left - place, place - right));

    /// <summary>Begins to paint the land, if that hasn't been done.</summary>
    /// <param name="scale">Pixels to a unit of the map.</param>
    /// <param name="isSeen">It is on the screen, or will be at once.</param>
    /// <returns>Whether it is done.</returns>
    public bool Prepare(float scale, bool isSeen) => land.Prepare(scale, isSeen);

    /// <summary>The land is painted anew when the player comes back.</summary>
    public void Forget() => land.Forget();

    /// <summary>The name stands at the left end of what is seen of the zone, and never leaves it.</summary>
    public void UpdateNamePosition(float viewLeft, float viewRight)
    {
        float length = name.PreferredWidth + 2 * Style.Side;
        float at = MathF.Max(Left, MathF.Min(MathF.Min(viewLeft, viewRight - length), right - length));
        name.Rect.Place(at + Style.Side, NameTop, length, NameHeight);
        name.Alpha = 1 - ((viewLeft - at) / Style.Side).Saturate();                     // gone before the edge of the window cuts it
    }

    private sealed class LandGraphic : Graphic
    {
        private readonly PaperWorld world;
        private readonly Action<Paper> paint;
        private PreparedPicture? picture;

        public LandGraphic(PaperWorld world, int number, float left, float width) =>
            (this.world, paint, Overhang) = (world, p => LevelLand.Draw(p, left, width, number), LevelLand.Beyond);

        /// <summary>A kept picture tells by itself what it is.</summary>
        protected override object Look => "";

        public bool Prepare(float scale, bool isSeen)
        {
            picture ??= new(new(-Overhang, 0, Rect.Width + Overhang, Style.H), Paint, isFarOff: !isSeen);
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
            if (picture is null) Prepare(canvas.TotalMatrix.ScaleY, isSeen: true);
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
