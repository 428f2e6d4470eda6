using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>The bow in an archer's hand, with what its level gives. It is drawn with the archer, as his moves bend it.</summary>
public sealed class ArcherBow : Script
{
    /// <summary>The pulling sound plays again once the string has gone back so far.</summary>
    private const float PullSoundRearmDrop = 0.1f;

    private const float ReleaseTime = 0.4f;
    private const string PullSound = "BowPulling", ShotSound = "BowShot";

    private Transform arrowPlace = null!;
    private bool pullSoundPlaying;
    private float highestPull;
    private Routine? release;

    public BowType Type { get; private init; }

    public int Level { get; private init; }

    /// <summary>Speed of an arrow at full pull.</summary>
    public ModifiableStat ForceStat { get; private set; } = new(0);

    public ModifiableStat Accuracy { get; private set; } = new(0);

    /// <summary>Dots that show the way of the arrow.</summary>
    public ModifiableStat Aim { get; private set; } = new(0);

    /// <summary>How far it is drawn, 0 to 1.</summary>
    public float Pull { get; private set; }

    /// <param name="type">How it looks.</param>
    /// <param name="body">In whose hand it goes.</param>
    /// <param name="level">0 for that of the player's own bow.</param>
    public static ArcherBow Create(BowType type, BodyStuff body, int level)
    {
        var bow = new SceneObject(type.ToString(), body.BowHand).Add(new ArcherBow { Type = type, Level = level > 0 ? level : ProfileManager.Profile.BowLevel });
        var numbers = ConfigProvider.GetBowParams(bow.Level);
        (bow.ForceStat, bow.Accuracy, bow.Aim) = (new(numbers.Force), new(numbers.Accur), new(numbers.Aim));
        bow.arrowPlace = body.HandArrowPlace;
        return bow;
    }

    /// <summary>Puts an arrow on the string, which the hand that brings it holds too.</summary>
    public void AttachArrow(Transform arrow)
    {
        arrow.SetParent(arrowPlace);
        (arrow.LocalPosition, arrow.LocalRotation) = (default, Quaternion.Identity);
    }

    public void SetPull(float pull)
    {
        release?.Stop();
        ApplyPull(pull);
    }

    /// <summary>The string goes back without a shot.</summary>
    public void ReleasePull()
    {
        release?.Stop();
        release = StartRoutine(GoBack());
    }

    public void PlayShot()
    {
        release?.Stop();
        SoundManager.PlaySound(ShotSound, Transform.Position);
        (pullSoundPlaying, Pull) = (false, 0);
    }

    private void ApplyPull(float pull)
    {
        UpdatePullSound(pull);
        Pull = pull;
    }

    private void UpdatePullSound(float pull)
    {
        if (pull > Pull && MathUtils.IsAboveMinPower(pull))
        {
            if (!pullSoundPlaying) SoundManager.PlayOwnedSound(this, PullSound, restart: true, position: Transform.Position);
            (pullSoundPlaying, highestPull) = (true, pull);
        }
        else if (pull <= 0 || highestPull > pull + PullSoundRearmDrop) pullSoundPlaying = false;
    }

    private IEnumerator GoBack()
    {
        float from = Pull;
        for (float time = 0; time < ReleaseTime; time += Time.Delta)
        {
            ApplyPull(from * (1 - time / ReleaseTime));
            yield return null;
        }
        ApplyPull(0);
    }
}
