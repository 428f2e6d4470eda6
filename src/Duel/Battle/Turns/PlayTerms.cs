using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Gravity and wind of the round. The wind can change from turn to turn; the shooter's game draws it.</summary>
public sealed class PlayTerms : MonoSingleton<PlayTerms>
{
    private const string WindSound = "Wind";
    private const float FadeTime = 2.5f;

    private WindParams windParams;
    private float gravity, strength;
    private int sign;
    private Routine? fade;

    /// <summary>Strength, then -1 to the left or 1 to the right; 0 before the first wind.</summary>
    public event Action<float, float>? WindChanged;

    /// <summary>How the wind moves what one sees, from -1 to 1; none where no battle is.</summary>
    public static float Breeze => Exists ? I.GetWind() / BattleConstants.MaxWind : 0;

    /// <summary>Only a storm can be heard.</summary>
    private float Loudness => (int)strength switch { 4 => 0.6f, 5 => 1, _ => 0 };

    public void Init(WindParams wind, float gravity)
    {
        (windParams, this.gravity) = (wind, gravity);
        StartWindSound();
        Listen(() => SoundManager.SoundsEnabled += RestartWindSound, () => SoundManager.SoundsEnabled -= RestartWindSound);
    }

    public float GetGravity() => gravity;

    /// <summary>Positive to the right.</summary>
    public float GetWind() => strength * sign;

    public float GetWindDirection() => sign;

    public void SetWind(float windStrength, bool toTheLeft)
    {
        (strength, sign) = (windStrength, toTheLeft ? -1 : 1);
        ApplyWind();
    }

    public void ApplyWind()
    {
        FadeWindSound();
        foreach (var handler in Delegate.EnumerateInvocationList(WindChanged)) Guarded(() => handler(strength, sign));
    }

    public void RestartWindSound()
    {
        StartWindSound();
        FadeWindSound();
    }

    /// <param name="speed">Volume that it loses in a second.</param>
    public void FadeOutWindSound(float speed)
    {
        fade?.Stop();
        SoundManager.FadeOutOwnedSound(this, WindSound, speed);
    }

    /// <summary>Switched off there is no wind until it is switched on again.</summary>
    public static void SetWindEnabled(bool enabled)
    {
        if (!Exists) return;
        I.windParams = I.windParams with { IsEnabled = enabled };
        if (!enabled) ForceWind(0, 0);
    }

    /// <param name="strength">From 0 to 5.</param>
    /// <param name="sign">-1 to the left, 1 to the right.</param>
    public static void ForceWind(float strength, int sign)
    {
        if (!Exists) return;
        (I.strength, I.sign) = (strength, sign);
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
        fade = StartRoutine(Fade(Loudness));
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

    /// <summary>What only the shooter's game does.</summary>
    public static class Master
    {
        /// <summary>Draws the wind of the turn and tells the other player's game.</summary>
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
