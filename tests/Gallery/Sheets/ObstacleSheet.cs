using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Sheets;

/// <summary>Reference sheet of all obstacles that an arrow can hit, at battle size.</summary>
internal static class ObstacleSheet
{
    public static IEnumerable<Entry> Entries =>
    [
        new("obstacles", PaperWorld.Castle, Draw, Height),
    ];

    public const int Height = 2490;

    public static void Draw(Paper p)
    {
        SKPoint lookDirection = P(-0.8f, -0.5f);
        Board.DrawTitle(p, "Obstacles", "What can be hit has an ink body or an ink edge. True size in battle.");
        float y = 140, h = 300;
        Board.DrawPanel(p, 60, y, 400, h, "Small fly", "Skewered and carried along",
            p =>
            {
                Flies.Small(p, P(165, y + 190), 52, 0.1f, lookDirection);
                Flies.Small(p, P(344, y + 184), 52, 0, lookDirection, true);
                Arrow.Draw(p, P(362, y + 202), 46, 4, ArrowKind.Plain, true);
            });
        Board.DrawPanel(p, 480, y, 440, h, "Fat fly", "Stops arrows, takes several", p =>
        {
            Flies.Fat(p, P(600, y + 200), 62, 0.1f, lookDirection);
            Flies.Fat(p, P(800, y + 200), 62, 0.14f, lookDirection, true);
        });
        Board.DrawPanel(p, 940, y, 340, h, "Swarm", "Shakes arrows about", p => Flies.Swarm(p, P(1110, y + 184), 88, 0.2f));
        Board.DrawPanel(p, 1300, y, 560, h, "Birds", "One drops a stone, one bursts", p =>
        {
            Birds.Dropper(p, P(1450, y + 190), 72, 0.1f);
            Birds.Exploder(p, P(1710, y + 200), 66, 0.08f);
        });

        y += h + 20;
        Board.DrawPanel(p, 60, y, 760, h, "Pelican", "Dives; sometimes it has a fish, which is thrown when the pelican is hit", p =>
        {
            Birds.Pelican(p, P(230, y + 200), 84, 0.2f, false);
            Birds.Pelican(p, P(520, y + 200), 84, 0.25f, true);
            Birds.Fish(p, P(730, y + 190), 50, -24);
        });
        Board.DrawPanel(p, 840, y, 540, h, "Drone", "Leans into its flight, blinks, looks", p =>
        {
            Obstacles.Drone(p, P(970, y + 200), 66, 0.1f, 0, lookDirection);
            Obstacles.Drone(p, P(1230, y + 200), 66, 0.13f, -18, P(1, 0), 0.5f);
        });
        Board.DrawPanel(p, 1400, y, 460, h, "Fireball", "Bursts into glowing pieces", p =>
        {
            Obstacles.Fireball(p, P(1560, y + 200), 38, P(-0.5f, 1), 0.2f);
            foreach (int i in new[] { 0, 1, 2 })
                Obstacles.Fireball(p, P(1700 + i * 54, y + 230 - i % 2 * 70), 11, P(0.6f - i * 0.5f, 0.8f), i);
        });

        y += h + 20;
        Board.DrawPanel(p, 60, y, 620, 380, "Ice wall", "Rises in half a second, moves between turns",
            p =>
            {
                Obstacles.IceWall(p, P(160, y + 344), 130, 230, 0.3f);
                Obstacles.IceWall(p, P(350, y + 344), 130, 230, 0.7f);
                Obstacles.IceWall(p, P(560, y + 344), 130, 230, 1);
            }, 36);
        Board.DrawPanel(p, 700, y, 560, 380, "Wooden box", "Whole, hit, broken", p =>
        {
            Obstacles.Crate(p, P(800, y + 290), 54);
            Obstacles.Crate(p, P(950, y + 290), 54, 1);
            Obstacles.Planks(p, P(1140, y + 230), 54, 0.5f);
        }, 36);
        Board.DrawPanel(p, 1280, y, 580, 380, "Transporter", "A wheel on a thread, from pin to pin", p =>
        {
            Obstacles.TrolleyCord(p, P(1330, y + 150), P(1570, y + 120), P(1810, y + 200));
            Obstacles.Trolley(p, P(1450, y + 135), 20, 20, P(1450, y + 214));
            Obstacles.Crate(p, P(1450, y + 262), 46);
            Obstacles.Trolley(p, P(1700, y + 163), 20, 50, P(1700, y + 230));
            Flies.Fat(p, P(1700, y + 284), 50, 0, lookDirection);
        });

        y += 400;
        Board.DrawPanel(
            p, 60, y, 980, 340, "Bonus boxes", "Strikes the rival; heals; makes a heart of both archers' health; makes both equal", p =>
        {
            foreach (BonusIcon b in Enum.GetValues<BonusIcon>())
                Obstacles.BonusBox(p, P(190 + (int)b * 240, y + 272), 58, -0.3f, b);
        });
        Board.DrawPanel(p, 1060, y, 800, 340, "Health heart", "Half from each archer, all for the one who hits it",
            p =>
            {
                Obstacles.HealthHeart(p, P(1220, y + 214), P(1360, y + 214), 56, 0, Team.You);
                Obstacles.HealthHeart(p, P(1640, y + 214), P(1640, y + 214), 60, 0.3f, Team.You);
            });

        y += 360;
        Board.DrawPanel(
            p, 60, y, 520, 640, "Castle tower", "Rolls, opens windows, loads its cannon",
            p => Bosses.CastleTower(p, P(350, y + 600), 128, 20, [1, 0, 0.5f, 0], 12, 0.7f, 0.66f), 40);
        Board.DrawPanel(p, 600, y, 400, 640, "Fire pole", "Destroys every arrow",
            p =>
            {
                Bosses.FirePole(p, P(710, y + 600), 66, 360, 0.4f, 0.3f);
                Bosses.FirePole(p, P(870, y + 600), 66, 360, 1, 0.3f);
            }, 40);
        Board.DrawPanel(p, 1020, y, 840, 370, "Obstacle wheel", "Turns; opens by driving its plates to one side",
            p =>
            {
                Bosses.Wheel(p, P(1250, y + 225), 112, 10, 0);
                Bosses.Wheel(p, P(1620, y + 225), 112, 10, 1);
            });
        Board.DrawPanel(
            p, 1020, y + 390, 410, 250, "Swamp sphere", "Poisons, unless it is shot",
            p => Bosses.SwampSphere(p, P(1180, y + 550), 38, 0.2f));
        Board.DrawPanel(p, 1450, y + 390, 410, 250, "Health sphere", "Part of an archer's health", p =>
        {
            Bosses.HealthSphere(p, P(1580, y + 550), 42, 8, Team.Rival);
            Bosses.HealthSphere(p, P(1730, y + 550), 42, 12, Team.You);
        });

        y += 660;
        for (int i = 0; i < PaperWorld.Arenas.Count; i++)
        {
            using var worldPaper = new Paper(p.Canvas, PaperWorld.Arenas[i]);
            float x = 60 + i * 302;
            Board.DrawPanel(worldPaper, x, y, 290, 250, PaperWorld.Arenas[i].Name, "", p =>
            {
                var dark = Box(x, y + 156, 290, 100);
                p.Fill(p.World.Tone(5.6f), dark);
                Flies.Small(p, P(x + 56, y + 106), 34, 0.1f, lookDirection);
                Obstacles.Drone(p, P(x + 148, y + 110), 40, 0.1f, 0, lookDirection);
                Birds.Exploder(p, P(x + 240, y + 114), 38, 0.08f);
                Flies.Small(p, P(x + 56, y + 200), 34, 0.1f, lookDirection);
                Obstacles.Drone(p, P(x + 148, y + 204), 40, 0.1f, 0, lookDirection);
                Birds.Exploder(p, P(x + 240, y + 208), 38, 0.08f);
            });
        }
    }
}
