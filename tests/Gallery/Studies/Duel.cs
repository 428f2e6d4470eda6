/*
 * Composes six still scenes of a duel, one method for each world. Each method sets up two figures
 * and passes them to Scene with a callback that draws what flies or hangs between them. Scene
 * fixes the order: arena, weather, flags, the callback, the two archers, and last Overlay with the
 * health, wind and quiver. Left and Right are the shared anchors for archers, flags and several
 * arrows. A figure's ailments, shield and bow are set before Scene, because Scene draws it at
 * once.
 */
using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Studies;

/// <summary>One moment of a duel in each world, in the order a game draws it.</summary>
internal static class Duel
{
    public static readonly SKPoint Left = P(165, 772), Right = P(1755, 772);          // where the archers stand

    /// <summary>
    /// The order matters: the number a scene passes as chosen is an index into this list, so 3 goes
    /// with the ice arrow in Castle and 5 with Tesla in Volcano.
    /// </summary>
    private static readonly (ArrowKind, int)[] quiver = [
        (ArrowKind.Plain, 0), (ArrowKind.Fire, 1), (ArrowKind.Cluster, 1), (ArrowKind.Ice, 2), (ArrowKind.Bomb, 2), (ArrowKind.Tesla, 3)];
    /// <summary>
    /// Scene paints the first list into the flag on the left and the second into the one on the
    /// right.
    /// </summary>
    private static readonly (string, float, float, float, float)[]
        bones = [("Bone", 0.5f, 0.62f, 0.35f, 0), ("Bone", 0.5f, 0.62f, 0.35f, 90), ("Skull", 0.5f, 0.42f, 0.28f, 0)],
            car = [("Rainbow", 0.42f, 0.34f, 0.34f, 0), ("CarBlue", 0.42f, 0.7f, 0.32f, 0)];

    /// <summary>You aim an arrow of ice while fire comes back.</summary>
    public static void Castle(Paper p)
    {
        // One value feeds the scenery, both archers and the bonus box, so that all of them agree
        // on the wind; the display shows it times 5.
        const float wind = -0.7f;
        Scene(
            p, new(8.4f, wind), Wispling.Aiming(34, Team.You, Outfit.Of("HatWizard", "Beard10", "BowDragon"), wind, arrow: ArrowKind.Ice),
            Wispling.Aiming(15, Team.Rival, Outfit.Of("HatKnightHelmet", "BowSteel"), wind).Shoot(0.25f, wind), (184, 40), (121, 0),
            Team.You, 3, () =>
        {
            Flies.Small(p, P(668, 560), 52, 0.1f, P(-0.8f, -0.4f));
            Obstacles.BonusBox(p, P(1440, 600), 50, wind);
            // Both flights start from an archer's position plus an offset, mirrored for the rival,
            // so they follow if Left or Right is moved.
            Arrow.Dots(p, new(Left + P(90, -140), P(900, -620), 700, -80), 0.08f, 9);
            Trail.Draw(p, ArrowKind.Fire, new(Right + P(-80, -140), P(-950, -800), 800, -80), 0.92f);
        });
    }

    /// <summary>Snow, a drone, and an arrow on its way to somebody who is frozen already.</summary>
    public static void Ice(Paper p)
    {
        const float wind = 0.4f;
        Wispling rival = Wispling.Aiming(20, Team.Rival, Outfit.Of("HairIroquois1", "GlassesPirate", "BowCrab"), wind);
        rival.Ailments.Add(Ailment.Frosted, strength: 1);
        Scene(
            p, new(5, wind), Wispling.Aiming(38, Team.You, Outfit.Of("HatSanta", "GlassesSkiWhite", "BowCandy"), wind).Shoot(0.4f, wind),
            rival, (230, 60), (142, 20), Team.You, 3, () =>
        {
            Obstacles.Drone(p, P(700, 560), 60, 0.1f, -10, P(0.8f, -0.6f));
            Obstacles.HealthHeart(p, P(1330, 610), 48, 0.3f);
            Trail.Draw(p, ArrowKind.Ice, new(P(300, 560), P(900, -560), 560, 60), 0.9f);
        });
    }

    /// <summary>Rain, a swarm, clots of acid.</summary>
    public static void Swamp(Paper p)
    {
        const float wind = -0.3f;
        Wispling you = Wispling.Still("ill", Team.You, Outfit.Of("HeadPumpkin", "BowHalloween"), wind);
        you.Ailments.Add(Ailment.Poisoned, strength: 1);
        // Here it is the rival's turn, and the arrow starts near the right side and heads left.
        Scene(
            p, new(5, wind), you,
            Wispling.Aiming(42, Team.Rival, Outfit.Of("HatCrown", "MouthMaskBandana1", "BowKing"), wind).Shoot(0.3f, wind), (64, 0),
            (218, 60), Team.Rival, 0, () =>
        {
            Flies.Swarm(p, P(1260, 560), 88, 0.2f);
            Bosses.SwampSphere(p, P(560, 560), 38, 0.2f);
            Trail.Draw(p, ArrowKind.Acid, new(P(1600, 560), P(-900, -520), 620, -40), 0.95f);
        });
    }

    /// <summary>Lightning reaches the rival while the dragon passes far behind.</summary>
    public static void Volcano(Paper p)
    {
        const float wind = -0.6f;
        Wispling rival = Wispling.Still("electro", Team.Rival, Outfit.Of("HatCapRed"), wind, time: 0.4f);
        rival.Ailments.Add(Ailment.Electrified, strength: 1);
        Scene(
            p, new(10.1f, wind), Wispling.Aiming(30, Team.You, Outfit.Of("HatRobinhood", "BowFeather"), wind).Shoot(0.4f, wind), rival,
            (184, 40), (96, 0), Team.You, 5, () =>
        {
            Obstacles.Fireball(p, P(440, 400), 40, P(-0.5f, 1), 0.1f);
            Birds.Exploder(p, P(1180, 560), 62, 0.08f);
            Arrow.Flight f = new(P(800, 250), P(900, 0), 660, -40);
            // The same 0.8 as in the Trail call below. If one changes without the other, the bolts
            // no longer start at the arrow. They are drawn first, so the arrow lies over them.
            SKPoint tip = f.At(0.8f);
            Trail.Bolt(p, tip + P(30, 20), Right - P(110, 0), 6, 2);
            Trail.Bolt(p, tip + P(36, 20), Right - P(40, 150), 19, 4);
            Trail.Draw(p, ArrowKind.Tesla, f, 0.8f);
        });
    }

    /// <summary>Three arrows out of one come down on a shield.</summary>
    public static void Jungle(Paper p)
    {
        const float wind = 0.35f;
        Wispling rival = Wispling.Still("idle", Team.Rival, Outfit.Of("EarsBearBrown", "GlassesPilot"), wind, stance: "guard");
        (rival.Shield, rival.IsBowOnBack) = (new(ShieldForm.Medium, ShieldWear.Damaged), true);
        Scene(
            p, new(16.9f, wind), Wispling.Aiming(40, Team.You, Outfit.Of("HatRomanHelmetGold", "BowAngel"), wind).Shoot(0.5f, wind), rival,
            (131, 25), (204, 18), Team.You, 2, () =>
        {
            Birds.Pelican(p, P(640, 560), 84, 0.25f, true);
            Obstacles.HealthHeart(p, P(1330, 640), 46, 0.3f);
            Trail.Draw(p, ArrowKind.Cluster, new(P(850, 330), P(900, -120), 760, 30), 0.72f, 54);
        });
    }

    /// <summary>A first hit on the head: the paper dolls cheer.</summary>
    public static void Training(Paper p)
    {
        const float wind = 0.2f;
        Wispling rival = Wispling.Still("head", Team.Rival, null, wind, 1, 0.1f);
        // Must be the point at which Scene draws the rival, or the star and the arrow miss the
        // head. Both are drawn in the callback, before the doll, so the head covers what overlaps
        // it.
        SKPoint head = rival.HeadAt(Right);
        Scene(
            p, new(10.4f, wind, 1.2f), Wispling.Aiming(30, Team.You, null, wind).Shoot(0.6f, wind), rival, (100, 0), (38, 60), Team.You, 0,
            () =>
        {
            Impact.Star(p, head, 62, 0.9f);
            Arrow.Draw(p, head + P(-62, -14), 46, -14, ArrowKind.Plain, true);
            Obstacles.Route(p, P(560, 430), P(800, 400), P(1240, 440));
            Obstacles.Trolley(p, P(700, 412), 20, 30, P(700, 500));
            Obstacles.Crate(p, P(700, 546), 48, 1);
            Flies.Small(p, P(1290, 560), 50, 0.1f, P(0.8f, 0.2f));
        });
    }

    private static void Scene(
        Paper p, Moment m, Wispling you, Wispling rival, (int Health, int Shield) yours, (int Health, int Shield) his, Team turn,
        int chosen, Action between)
    {
        Scenery.Arena(p, m, Left, Right);
        // The third value is wind times time, so it takes the sign of the wind: in Castle it is
        // -0.7 * 8.4 = -5.88.
        Weather.Draw(p, m.Wind, m.Wind * m.Time, m.Time);
        // The two images are needed for the flags only and are released right after they are
        // drawn.
        using (SKImage left = Flag.Paint(p.World, bones), right = Flag.Paint(p.World, car))
        {
            Flag.Draw(p, Left - P(68, 0), Team.You, m.Wind, m.Time * 6, left);
            // The added 4.6 shifts the time of this flag, so the two do not wave in step.
            Flag.Draw(p, Right + P(62, 0), Team.Rival, m.Wind, m.Time * 6 + 4.6f, right);
        }
        // Before the archers, so that arrows and creatures pass behind them.
        between();
        you.Draw(p, Left);
        rival.Draw(p, Right);

        // The cast cuts towards zero: a wind of -0.7 gives -3.5 and is shown as -3, and 0.35 gives
        // 1.
        Overlay(p, you.Outfit, rival.Outfit, yours, his, 9, (int)(m.Wind * 5), turn, chosen);
    }

    /// <summary>All that lies over the battle. A game keeps it until a value changes.</summary>
    public static void Overlay(
        Paper p, Outfit you, Outfit rival, (int Health, int Shield) yours, (int Health, int Shield) his, int seconds, int wind, Team turn,
        int chosen)
    {
        // Laid out from the right edge inwards: the margin, the pause button, a gap of 16, then
        // the rival's panel.
        const float pause = Style.W - Style.Side - Style.Touch;
        // Names, levels and the figures 250, 260 and 60 are the same for each scene; only health,
        // shield and outfit come from the caller. The scenes here stay within those figures.
        Hud.Side(p, new("Marrow", 12, yours.Health, 250, yours.Shield, 60, Team.You, you), Style.Side, Style.Top, false);
        Hud.Side(p, new("Thistle", 14, his.Health, 260, his.Shield, 60, Team.Rival, rival), pause - 16 - Hud.Wide, Style.Top, true);
        Hud.Pause(p, pause, Style.Top);
        Hud.Top(p, Style.W / 2, Style.Top + 56, seconds, 0.6f, wind, turn);
        Hud.Quiver(p, Style.Side + 4, 966, chosen, quiver);
    }
}
