using Kelthorn.Sound;
using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Tools.SoundLab;

/// <summary>Scripted sequence of game sounds, rendered with the real mixer to test how they work together.</summary>
internal sealed class Scene(SoundBank bank)
{
    private readonly Mixer mixer = new();
    private readonly List<(float Time, Action Do)> script = [];

    /// <summary>Renders the sounds of a duel with nine shots, each with a different hit sound.</summary>
    /// <param name="bank">The game's sounds.</param>
    /// <param name="world">World whose version of the battle music to play, or null for the original version.</param>
    public static StereoSound Duel(SoundBank bank, string? world)
    {
        string musicVersion = world == null ? "" : "." + world;
        var scene = new Scene(bank);

        scene.Schedule(0, () =>
        {
            var start = scene.mixer.Play(bank["GameSceneThemeStart" + musicVersion], music: true);
            scene.mixer.PlayAfter(start, bank["GameSceneTheme" + musicVersion]);
        });
        scene.Schedule(6, () =>
        {
            var wind = scene.mixer.Play(bank["Wind"], 0);
            wind.FadeTo(1, .4f);
        });

        string[] hits =
        [
            "WisplingHitDefault", "ArrowHit", "ShieldHit", "FireArrowHit", "IceArrowHit", "TeslaArrowHit", "BombArrowHit", "acid_arrow_hit", "Headshot",
        ];
        for (int turn = 0; turn < hits.Length; turn++) scene.Shoot(13 + turn * 5, turn % 2 == 0 ? -.5f : .5f, hits[turn]);
        scene.Schedule(43, "Timer");
        scene.Schedule(66, "WisplingDeath", .5f);
        return scene.Render(72);
    }

    /// <summary>Renders the sounds heard in the menus while the player opens chests, buys an item and levels up.</summary>
    public static StereoSound Menu(SoundBank bank)
    {
        var scene = new Scene(bank);
        scene.Schedule(0, () => scene.mixer.Play(bank["MainMenuTheme"], music: true));

        scene.Schedule(10, "ButtonClick");
        scene.Schedule(10.1f, "PopupOpen");
        scene.Schedule(13, "ButtonClick");
        scene.Schedule(13.1f, "PopupClose");

        scene.Schedule(15, "ChestOpening");
        scene.Schedule(16.4f, "CommonCardOpening");
        scene.Schedule(18, "RareCardOpening");
        scene.Schedule(20, "EpicCardOpening");
        scene.Schedule(22.5f, "LegCardOpening");
        scene.Schedule(25, "TakeAll");

        for (int i = 0; i < 9; i++) scene.Schedule(26 + i * .1f, "CoinsIncrease");
        for (int i = 0; i < 4; i++) scene.Schedule(27.2f + i * .12f, "GemsIncrease");
        scene.Schedule(29, "ButtonClick");
        scene.Schedule(29.3f, "BuyItem");
        for (int i = 0; i < 8; i++) scene.Schedule(32 + i * .09f, "ExpIncrease");
        scene.Schedule(33, "LevelUp");
        scene.Schedule(37, "ChestOpeningLeg");
        return scene.Render(44);
    }

    /// <summary>Adds the sounds of a shot to the script.</summary>
    /// <param name="time">Time at which the archer grabs the arrow, in seconds.</param>
    /// <param name="side">Stereo position of the archer, from -1 (left) to 1 (right). The target is on the opposite side.</param>
    /// <param name="hit">Name of the hit sound.</param>
    private void Shoot(float time, float side, string hit)
    {
        Schedule(time, "GrabArrow", side);
        Schedule(time + .3f, "BowPulling", side);
        Schedule(time + .5f, "WisplingPulling", side);
        Schedule(time + 1.6f, "BowShot", side);
        Schedule(time + 1.65f, "ArrowFlight", side / 2);
        Schedule(time + 2.5f, hit, -side);
        if (hit is "WisplingHitDefault" or "Headshot" or "FireArrowHit" or "BombArrowHit")
            Schedule(time + 2.52f, "WisplingHit", -side);
    }

    private void Schedule(float time, Action action) => script.Add((time, action));

    private void Schedule(float time, string name, float pan = 0) => Schedule(time, () => mixer.Play(bank[name], pan: pan));

    /// <summary>Plays the scheduled sounds and returns the mix.</summary>
    private StereoSound Render(float seconds)
    {
        const int blockLength = Synth.SampleRate / 100;
        var sound = new StereoSound((int)(seconds * Synth.SampleRate));
        var block = new float[2 * blockLength];
        var remaining = new Queue<(float Time, Action Do)>(script.OrderBy(s => s.Time));

        for (int at = 0; at + blockLength <= sound.Length; at += blockLength)
        {
            while (remaining.Count > 0 && remaining.Peek().Time * Synth.SampleRate <= at) remaining.Dequeue().Do();
            mixer.Mix(block);
            for (int i = 0; i < blockLength; i++) (sound.Left[at + i], sound.Right[at + i]) = (block[2 * i], block[2 * i + 1]);
        }
        return sound;
    }
}
