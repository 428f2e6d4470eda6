using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Gravity and wind of the current round. The wind can change every turn and is chosen by the authoritative client.</summary>
public sealed class PlayTerms : MonoSingleton<PlayTerms>
{
    private const string WindSound = "Wind";

    /// <summary>Duration of the wind sound's fade to a new volume, in seconds.</summary>
    private const float FadeTime = 2.5f;

    private WindParams windParams;
    private float gravity;

    /// <summary>Wind strength, from 0 to 5.</summary>
    private float strength;

    /// <summary>Wind direction: -1 is left and 1 is right. 0 if there is no wind yet or if it is switched off.</summary>
    private int sign;

    private Routine? fade;

    /// <summary>Raised when the wind is set. Passes its strength, from 0 to 5, and its direction: -1 is left and 1 is right.</summary>
    public event Action<float, float>? WindChanged;

    /// <summary>
    /// Normalised horizontal wind for visual effects, from -1 (strongest wind to the left) to 1 (strongest wind to the right). Always 0
    /// outside a battle.
    /// </summary>
    public static float NormalizedWind => Exists ? I.GetWind() / BattleConstants.MaxWind : 0;

    /// <summary>Volume of the wind sound, from 0 to 1. Winds below strength 4 are silent.</summary>
    private float WindVolume => (int)strength switch { 4 => 0.6f, 5 => 1, _ => 0 };

    public void Init(WindParams wind, float gravity)
    {
        windParams = wind;
        this.gravity = gravity;
        StartWindSound();
        Listen(() => SoundManager.SoundsEnabled += RestartWindSound, () => SoundManager.SoundsEnabled -= RestartWindSound);
    }

    public float GetGravity() => gravity;

    /// <summary>Returns the horizontal wind, from -5 (strongest wind to the left) to 5 (strongest wind to the right).</summary>
    public float GetWind() => strength * sign;

    public float GetWindDirection() => sign;

    public void SetWind(float windStrength, bool toTheLeft)
    {
        strength = windStrength;
        sign = toTheLeft ? -1 : 1;
        ApplyWind();
    }

    public void ApplyWind()
    {
        FadeWindSound();
        foreach (var handler in Delegate.EnumerateInvocationList(WindChanged)) RunGuarded(() => handler(strength, sign));
    }

    public void RestartWindSound()
    {
        StartWindSound();
        FadeWindSound();
    }

    /// <summary>Fades out the wind sound.</summary>
    /// <param name="speed">How much volume the sound loses per second. Full volume is 1.</param>
    public void FadeOutWindSound(float speed)
    {
        fade?.Stop();
        SoundManager.FadeOutOwnedSound(this, WindSound, speed);
    }

    /// <summary>Enables or disables random wind. Disabling it also stops the current wind.</summary>
    public static void SetWindEnabled(bool enabled)
    {
        if (!Exists) return;
        I.windParams = I.windParams with { IsEnabled = enabled };
        if (!enabled) ForceWind(0, 0);
    }

    /// <summary>Sets the wind to a fixed value until the next change. Does nothing outside a battle.</summary>
    /// <param name="strength">Wind strength, from 0 to 5.</param>
    /// <param name="sign">Wind direction: -1 for left, 1 for right.</param>
    public static void ForceWind(float strength, int sign)
    {
        if (!Exists) return;
        I.strength = strength;
        I.sign = sign;
        I.ApplyWind();
    }

    protected override void Dispose() { }

    private void StartWindSound()
    {
        SoundManager.PlayOwnedSound(this, WindSound, loop: true);
        SoundManager.SetOwnedSoundVolume(this, WindSound, 0);
    }

    private void FadeWindSound()
    {
        fade?.Stop();
        fade = StartRoutine(Fade(WindVolume));
    }

    private IEnumerator Fade(float target)
    {
        float start = SoundManager.GetOwnedSoundVolume(this, WindSound);
        for (float t = 0; t <= FadeTime; t += Time.Delta)
        {
            SoundManager.SetOwnedSoundVolume(this, WindSound, float.Lerp(start, target, t / FadeTime));
            yield return null;
        }
        SoundManager.SetOwnedSoundVolume(this, WindSound, target);
    }

    /// <summary>Methods that only the authoritative client may call.</summary>
    public static class Master
    {
        /// <summary>Chooses random wind for the turn and sends it to the opponent's client.</summary>
        public static void ChangeWind()
        {
            var wind = I.windParams;
            if (!wind.IsEnabled) return;

            var drawn = new PlayTermsSyncData(0, ToTheLeft: false);
            if (Rnd.Chance(wind.Chance)) drawn = new(Rnd.Random(wind.Min, wind.Max + 1), Rnd.Chance(0.5f));

            I.SetWind(drawn.Wind, drawn.ToTheLeft);
            MsgRouter.Send(MsgCodeName.PlayTermsSync, drawn);
        }
    }
}
