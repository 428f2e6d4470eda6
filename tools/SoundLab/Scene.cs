using Kelthorn.Sound;
using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Tools.SoundLab;

/// <summary>Plays a scripted scene from the game through the real mixer, to show how its sounds work together.</summary>
internal sealed class Scene(SoundBank bank)
{
    private readonly Mixer mixer = new();
    private readonly List<(float Time, Action Do)> script = [];

    /// <summary>Mixes a duel with nine shots, each with a different hit sound.</summary>
    /// <param name="bank">The game's sounds.</param>
    /// <param name="world">World whose version of the battle music to play, or null for the original version.</param>
    public static Stereo Duel(SoundBank bank, string? world)
    {
        string colour = world == null ? "" : "." + world;
        var scene = new Scene(bank);

        scene.At(0, () =>
        {
            var start = scene.mixer.Play(bank["GameSceneThemeStart" + colour], music: true);
            scene.mixer.PlayAfter(start, bank["GameSceneTheme" + colour]);
        });
        scene.At(6, () =>
        {
            var wind = scene.mixer.Play(bank["Wind"], 0);
            wind.FadeTo(1, .4f);
        });

        string[] hits =
        [
            "WisplingHitDefault", "ArrowHit", "ShieldHit", "FireArrowHit", "IceArrowHit", "TeslaArrowHit", "BombArrowHit", "acid_arrow_hit", "Headshot",
        ];
        for (int turn = 0; turn < hits.Length; turn++) scene.Shoot(13 + turn * 5, turn % 2 == 0 ? -.5f : .5f, hits[turn]);
        scene.At(43, "Timer");
        scene.At(66, "WisplingDeath", .5f);
        return scene.Run(72);
    }

    /// <summary>Mixes a visit to the menu in which the player opens chests, buys an item and levels up.</summary>
    public static Stereo Menu(SoundBank bank)
    {
        var scene = new Scene(bank);
        scene.At(0, () => scene.mixer.Play(bank["MainMenuTheme"], music: true));

        scene.At(10, "ButtonClick");
        scene.At(10.1f, "PopupOpen");
        scene.At(13, "ButtonClick");
        scene.At(13.1f, "PopupClose");

        scene.At(15, "ChestOpening");
        scene.At(16.4f, "CommonCardOpening");
        scene.At(18, "RareCardOpening");
        scene.At(20, "EpicCardOpening");
        scene.At(22.5f, "LegCardOpening");
        scene.At(25, "TakeAll");

        for (int i = 0; i < 9; i++) scene.At(26 + i * .1f, "CoinsIncrease");
        for (int i = 0; i < 4; i++) scene.At(27.2f + i * .12f, "GemsIncrease");
        scene.At(29, "ButtonClick");
        scene.At(29.3f, "BuyItem");
        for (int i = 0; i < 8; i++) scene.At(32 + i * .09f, "ExpIncrease");
        scene.At(33, "LevelUp");
        scene.At(37, "ChestOpeningLeg");
        return scene.Run(44);
    }

    /// <summary>Adds the sounds of a shot to the script.</summary>
    /// <param name="time">Time at which the archer grabs the arrow, in seconds.</param>
    /// <param name="side">Stereo position of the archer, from -1 (left) to 1 (right). The target is on the opposite side.</param>
    /// <param name="hit">Name of the hit sound.</param>
    private void Shoot(float time, float side, string hit)
    {
        At(time, "GrabArrow", side);
        At(time + .3f, "BowPulling", side);
        At(time + .5f, "WisplingPulling", side);
        At(time + 1.6f, "BowShot", side);
        At(time + 1.65f, "ArrowFlight", side / 2);
        At(time + 2.5f, hit, -side);
        if (hit is "WisplingHitDefault" or "Headshot" or "FireArrowHit" or "BombArrowHit") At(time + 2.52f, "WisplingHit", -side);
    }

    private void At(float time, Action action) => script.Add((time, action));

    private void At(float time, string name, float pan = 0) => At(time, () => mixer.Play(bank[name], pan: pan));

    /// <summary>Plays the script and returns the mixed sound.</summary>
    private Stereo Run(float seconds)
    {
        const int size = Synth.Rate / 100;
        var sound = new Stereo((int)(seconds * Synth.Rate));
        var block = new float[2 * size];
        var left = new Queue<(float Time, Action Do)>(script.OrderBy(s => s.Time));

        for (int at = 0; at + size <= sound.Length; at += size)
        {
            while (left.Count > 0 && left.Peek().Time * Synth.Rate <= at) left.Dequeue().Do();
            mixer.Mix(block);
            for (int i = 0; i < size; i++) (sound.Left[at + i], sound.Right[at + i]) = (block[2 * i], block[2 * i + 1]);
        }
        return sound;
    }
}
