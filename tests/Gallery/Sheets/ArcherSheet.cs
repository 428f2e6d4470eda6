using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Sheets;

/// <summary>Reference sheets of status effects and shields, enlarged and at battle size.</summary>
internal static class ArcherSheet
{
    public static IEnumerable<Entry> Entries =>
    [
        new("archers", PaperWorld.Castle, Draw, Height),
        new("ailing-things", PaperWorld.Castle, DrawObstacles, 1500),
    ];

    public const int Height = 1760;

    private static readonly (string Name, string Line, Ailment Kind, Func<Wispling> Who)[] Effects =
    [
        ("Burning", "Out of every limb", Ailment.Burning, () => Wispling.Still("fire", Team.You, seconds: 0.5f)),
            ("Frozen", "A block for 2 seconds", Ailment.Frozen, () => Wispling.Aiming(20, Team.You)),
            ("Frozen, later", "A crust until it ends", Ailment.Frosted, () => Wispling.Aiming(20, Team.You)),
        ("Electrified", "The bones flash", Ailment.Electrified, () => Wispling.Still("electro", Team.You, seconds: 0.4f)),
            ("Acid", "Runs down", Ailment.Acid, () => Wispling.Still("idle", Team.You)),
            ("Swamp poison", "Hangs, grows, rises", Ailment.Poisoned, () => Wispling.Still("ill", Team.You)),
                ("Healing", "In his own colour", Ailment.Healing, () => Wispling.Still("idle", Team.You)),
    ];

    public static void Draw(Paper p)
    {
        Board.DrawTitle(p, "On an archer", "The figure stays ink. The effect is cut round it, in three sheets.");
        for (int i = 0; i < Effects.Length; i++)
        {
            var (name, line, kind, createArcher) = Effects[i];
            Wispling archer = createArcher();
            archer.Ailments.Add(kind, strength: 1);
            float x = 60 + i * 260, y = 140;
            Board.DrawPanel(p, x, y, 240, 720, name, line, p =>
            {
                archer.Draw(p, P(x + 118, y + 420), 64);
                p.Cut(p.World.Tone(7), p.World.Tone(1), P(0, -1), 4, Box(x + 20, y + 680, 200, 60, 4));
                archer.Draw(p, P(x + 118, y + 680));
            });
        }

        string[] sizes = ["Small shield", "Medium shield", "Big shield"];
        for (int i = 0; i < 3; i++)
        {
            float x = 60 + i * 610, y = 890;
            var size = (ShieldForm)i;
            Board.DrawPanel(p, x, y, 580, 400, sizes[i], "Whole, damaged, broken", p =>
            {
                for (int k = 0; k < 3; k++)
                    new Shield(size, (ShieldWear)k).Draw(p, P(x + 110 + k * 178, y + 236), 78, 1, Team.You);
            });
        }

        Board.DrawPanel(
            p, 60, 1320, 1800, 380, "In battle",
            "Held before the chest while the rival shoots; the bow is on the back. Dropped for one's own shot", p =>
        {
            for (int i = 0; i < 9; i++)
            {
                var (team, wind) = i < 6 ? (Team.You, -0.5f) : (Team.Rival, 0.5f);
                Wispling archer = Wispling.Still("idle", team, wind: wind, stance: "guard");
                archer.Shield = new((ShieldForm)(i % 3), (ShieldWear)(i / 3));
                archer.BowOnBack = 1;
                archer.Draw(p, P(170 + i * 196, 1660));
            }
        }, 40);
    }

    /// <summary>
    /// Draws each status effect on several obstacles and a shield. One obstacle is almost upside down, to check that flames still rise and
    /// acid still runs down.
    /// </summary>
    private static void DrawObstacles(Paper p)
    {
        Board.DrawTitle(p, "On things", "The same cuts, round any outline.");
        Ailment[] kinds = [Ailment.Burning, Ailment.Smoking, Ailment.Frozen, Ailment.Frosted, Ailment.Acid, Ailment.Electrified];
        (Func<SKPath> Outline, Action Draw)[] obstacles =
        [
            (() => Box(-54, -54, 108, 108), () => Obstacles.Crate(p, default, 54)),
            (() => Disc(default, 62, 59), () => Flies.Fat(p, default, 62, 0.3f, default)),
            (() => Disc(default, 44), () => Obstacles.Drone(p, default, 66, 0.3f, 0, default)),
            (() => Disc(P(4, 0), 40, 22), () => Flies.Small(p, default, 52, 0.3f, default)),
        ];

        for (int i = 0; i < kinds.Length; i++)
        {
            float x = 60 + i * 302;
            Board.DrawPanel(p, x, 140, 290, 1320, kinds[i].ToString(), "", p =>
            {
                for (int k = 0; k <= obstacles.Length; k++)
                {
                    var ailments = new Ailments();
                    ailments.Add(kinds[i], strength: 1);
                    p.Canvas.Save();
                    p.Canvas.Translate(x + 145, 330 + k * 240);
                    if (k == 3) p.Canvas.RotateDegrees(160);
                    if (k < obstacles.Length) ailments.Draw(p, obstacles[k].Outline, -0.4f, obstacles[k].Draw);
                    else new Shield((ShieldForm)(i % 3)).Draw(p, default, 56, -1, Team.You, ailments, -0.4f);
                    p.Canvas.Restore();
                }
            });
        }
    }
}
