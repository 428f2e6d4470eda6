using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Sheets;

/// <summary>
/// Reference sheets of the arenas, their weather, the background of the battle pass track, and the home page's seasonal backgrounds.
/// </summary>
internal static class WorldSheets
{
    public static IEnumerable<Entry> Entries =>
    [
        new("worlds", PaperWorld.Castle, Worlds, WorldsHeight),
        new("weather", PaperWorld.Castle, Weather, WeatherHeight),
        new("clouds", PaperWorld.Castle, Clouds, CloudsHeight),
        new("daybreaks", PaperWorld.Castle, Daybreaks),
        new("camp-lanterns", PaperWorld.Camp, Festival.GetCampPainter(CampLook.Lanterns)),
        new("camp-snow", PaperWorld.Camp, Festival.GetCampPainter(CampLook.Snow)),
    ];

    public const int WorldsHeight = 4770, WeatherHeight = 2130, CloudsHeight = 2700;

    /// <summary>Positions of the archers' feet, in canvas units.</summary>
    public static readonly SKPoint LeftArcher = P(165, 772), RightArcher = P(1755, 772);

    private static readonly SKSamplingOptions Sampling = new(SKFilterMode.Linear, SKMipmapMode.Linear);

    private static SKImage PaintArena(PaperWorld w, SceneryState m, Action<Paper>? drawMore = null) => Paper.Render(w, p =>
    {
        Scenery.DrawArena(p, m, LeftArcher, RightArcher);
        drawMore?.Invoke(p);
    });

    private static void DrawView(SKCanvas canvas, PaperWorld w, SKImage picture, SKRect source, SKRect target, string tag = "")
    {
        canvas.Save();
        canvas.ClipRoundRect(new SKRoundRect(target, Style.CornerRadius), antialias: true);
        canvas.DrawImage(picture, source, target, Sampling);
        canvas.Restore();
        if (tag == "")
            return;
        using var p = new Paper(canvas, w);
        float tagWidth = Letters.Width(tag, 23) + 32;
        p.Fill(w.Tone(0), Box(target.Right - tagWidth - 14, target.Bottom - 52, tagWidth, 38, 12));
        p.Text(tag, target.Right - 14 - tagWidth / 2, target.Bottom - 25, 23, w.Ink, SKTextAlign.Center);
    }

    /// <summary>Draws the background of the battle pass track, from day to night, in the colours of every world.</summary>
    private static void Daybreaks(Paper p)
    {
        PaperWorld[] worlds = [.. PaperWorld.Arenas, PaperWorld.Camp];
        float wide = Style.W / worlds.Length, scale = wide / Daybreak.DawnWidth;
        for (int i = 0; i < worlds.Length; i++)
        {
            p.Canvas.Save();
            p.Canvas.Translate(i * wide, 0);
            p.Canvas.ClipRect(SKRect.Create(wide, Style.H));
            p.Canvas.Scale(scale);
            using var own = new Paper(p.Canvas, worlds[i]);
            Daybreak.Night(own, Daybreak.DawnWidth, Style.H / scale);
            Daybreak.Dawn(own, Style.H / scale);
            p.Canvas.Restore();
        }
    }

    public static void Worlds(Paper p)
    {
        SKColor pale = p.World.Tone(0);
        Board.DrawTitle(p, "Worlds", "Each cuts its paper in one way, and lives when nobody shoots.");
        var all = new (
            PaperWorld World, string Line, string Idle, string Hit, string Mote, SceneryState Calm, SKRect From, SceneryState Struck, SKRect Near)[]
        {
            (
                PaperWorld.Castle, "Evening, cut in long round fingers. Thorns for roofs.", "Pennants show the wind, geese pass",
                "Headshot: lights go up from the roofs", "Stone and leaves", new(15.2f, -0.5f), SKRect.Create(420, 250, 1080, 600),
                new(4, 0.5f, 1.3f), SKRect.Create(660, 400, 800, 331)),
            (
                PaperWorld.Ice, "Morning, cut in straight facets. Peaks have a lit side.", "Northern light wanders",
                "Headshot: it reaches down to the peaks", "Ice and snow", new(8, 0.4f), SKRect.Create(420, 250, 1080, 600),
                new(4, 0.4f, 1.5f), SKRect.Create(600, 330, 800, 331)),
            (
                PaperWorld.Swamp, "A green afternoon, cut in hanging strands. Still water.", "Fireflies, and somebody watches",
                "Headshot: everybody watches", "Stump and rain", new(8, 0.1f), SKRect.Create(420, 350, 1080, 600), new(4, 0.1f, 1.5f),
                SKRect.Create(560, 560, 800, 331)),
            (
                PaperWorld.Volcano, "Night, cut in billows. Stars are pricked into the smoke; lava is a slit that the lamp shines through.",
                "A dragon passes behind the mountain", "Headshot: it erupts", "Pillow lava and embers", new(10.1f, -0.5f),
                SKRect.Create(420, 250, 1080, 600), new(2, 0.3f, 1.1f), SKRect.Create(560, 330, 800, 331)),
            (
                PaperWorld.Jungle, "Noon, cut in pointed leaves. A stone wispling sleeps above its spring.", "Parrots cross, water runs",
                "Headshot: it opens its eyes", "Carved stone and leaves", new(5.9f, 0.3f), SKRect.Create(540, 260, 1080, 600),
                new(14, 0.3f, 1), SKRect.Create(610, 480, 800, 331)),
            (
                PaperWorld.Training,
                "Still being made: plain sheets, dashed lines, trees that nobody has cut out yet. The windmill turns with the wind.",
                "Scissors at work, a paper plane", "Headshot: paper dolls cheer", "Cardboard and offcuts", new(9.2f, 0.6f),
                SKRect.Create(350, 160, 1260, 700), new(8, 0.6f, 1), SKRect.Create(300, 540, 800, 331)),
        };

        for (int i = 0; i < all.Length; i++)
        {
            var s = all[i];
            PaperWorld w = s.World;
            float y = 150 + i * 770;
            float name = p.Text(w.Name, 60, y + 34, 40, pale);
            p.Text(s.Line, 60 + name + 20, y + 32, 23, p.World.Tone(2), heavy: false);

            for (int t = 0; t <= 8; t++)
            {
                p.Fill(w.Tone(t), Box(60 + t * 62, y + 56, 54, 34, 8));
            }

            using (SKImage idle = PaintArena(w, s.Calm))
                DrawView(p.Canvas, w, idle, s.From, SKRect.Create(60, y + 106, 1080, 600), s.Idle);
            using (SKImage hit = PaintArena(w, s.Struck))
                DrawView(p.Canvas, w, hit, s.Near, SKRect.Create(1160, y + 106, 700, 290), s.Hit);
            using (SKImage part = PaintArena(w, new(5, 0.3f), q =>
            {
                Wispling.Still("idle", Team.You, wind: 0.3f).Draw(q, LeftArcher);
                for (int k = 0; k < 5; k++)
                    w.Scenery.DrawWeatherParticle(q, P(420 + k * 96, 700 + k % 2 * 70), 34, k * 50);
            }))
                DrawView(p.Canvas, w, part, SKRect.Create(0, 578, 960, 403), SKRect.Create(1160, y + 412, 700, 294), s.Mote);
        }
    }

    public static void Weather(Paper p)
    {
        Board.DrawTitle(
            p, "Weather",
            "One number, the wind, moves all of it: flakes, flags, scarves, wisps, smoke. Gusts come with full wind and each shot.");
        string[] names = ["Leaves", "Snow", "Rain", "Embers", "Leaves", "Dust"], force = ["Calm", "Half", "Full, from the right"];
        float[] winds = [0.04f, 0.5f, -1];
        for (int i = 0; i < 3; i++)
            p.Text(force[i], 60 + i * 606, 166, 28, p.World.Tone(0));

        for (int row = 0; row < 6; row++)
            for (int i = 0; i < 3; i++)
            {
                PaperWorld w = PaperWorld.Arenas[row];
                using SKImage picture = PaintArena(w, new(5, winds[i]), q =>
                {
                    Look.Weather.Draw(q, winds[i], winds[i] * 4, 5);
                    Flag.Draw(q, LeftArcher - P(68, 0), Team.You, winds[i], 2);
                    Wispling.Still("idle", Team.You, wind: winds[i]).Draw(q, LeftArcher);
                });
                SKRect target = SKRect.Create(60 + i * 606, 186 + row * 318, 588, 300);
                DrawView(p.Canvas, w, picture, SKRect.Create(0, 420, 784, 400), target, i == 0 ? names[row] : "");
            }
    }

    /// <summary>Draws the skies that have clouds, at several moments.</summary>
    private static void Clouds(Paper p)
    {
        Board.DrawTitle(p, "Clouds", "They drift from sheet to sheet, whatever the wind. Worlds under leaves or moss have none.");
        PaperWorld[] worlds = [.. PaperWorld.Arenas.Where(static world => world.Scenery.Clouds.Count > 0)];
        for (int row = 0; row < worlds.Length; row++)
            for (int i = 0; i < 4; i++)
            {
                int time = i * 55;
                using SKImage picture = PaintArena(worlds[row], new(time, 0.2f));
                SKRect target = SKRect.Create(60 + i % 2 * 910, 150 + (row * 2 + i / 2) * 316, 890, 296);
                DrawView(p.Canvas, worlds[row], picture, SKRect.Create(0, 230, 1920, 638), target, $"{time} s");
            }
    }
}
