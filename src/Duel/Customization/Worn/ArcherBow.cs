using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>
/// An archer's bow, with the stats for its level. The bow is rendered by <see cref="ArcherFigure"/>, because its shape depends on the
/// archer's pose.
/// </summary>
public sealed class ArcherBow : Script
{
    /// <summary>How much the string must relax before the pull sound can play again, as a fraction of a full draw.</summary>
    private const float PullSoundRearmDrop = 0.1f;

    /// <summary>How long the string takes to relax if no arrow is shot, in seconds.</summary>
    private const float ReleaseTime = 0.4f;

    private const string PullSound = "BowPulling", ShotSound = "BowShot";

    private Transform arrowMount = null!;
    private bool pullSoundPlaying;
    private float highestPull;
    private Routine? release;

    public BowType Type { get; private init; }

    public int Level { get; private init; }

    /// <summary>Speed of an arrow shot at full draw, in world units per second.</summary>
    public ModifiableStat ForceStat { get; private set; } = new(0);

    public ModifiableStat Accuracy { get; private set; } = new(0);

    /// <summary>Number of dots in the trajectory preview.</summary>
    public ModifiableStat Aim { get; private set; } = new(0);

    /// <summary>How far the bow is drawn, from 0 to 1.</summary>
    public float Pull { get; private set; }

    /// <summary>Creates a bow in an archer's hand.</summary>
    /// <param name="type">Type of the bow, which determines its appearance.</param>
    /// <param name="body">Body of the archer.</param>
    /// <param name="level">Level of the bow. Pass 0 to use the level of the player's own bow.</param>
    public static ArcherBow Create(BowType type, BodyStuff body, int level)
    {
        var bow = new SceneObject(type.ToString(), body.BowHand).Add(new ArcherBow
        {
            Type = type,
            Level = level > 0 ? level : ProfileManager.Profile.BowLevel,
        });

        var bowParams = ConfigProvider.GetBowParams(bow.Level);
        bow.ForceStat = new(bowParams.Force);
        bow.Accuracy = new(bowParams.Accur);
        bow.Aim = new(bowParams.Aim);
        bow.arrowMount = body.HandArrowPlace;
        return bow;
    }

    /// <summary>Puts an arrow on the string. From then on, the arrow moves with the hand that draws the bow.</summary>
    public void AttachArrow(Transform arrow)
    {
        arrow.SetParent(arrowMount);
        arrow.LocalPosition = default;
        arrow.LocalRotation = Quaternion.Identity;
    }

    public void SetPull(float pull)
    {
        release?.Stop();
        ApplyPull(pull);
    }

    /// <summary>Gradually relaxes the string without a shot.</summary>
    public void ReleasePull()
    {
        release?.Stop();
        release = StartRoutine(RelaxString());
    }

    public void PlayShot()
    {
        release?.Stop();
        SoundManager.PlaySound(ShotSound, Transform.Position);
        pullSoundPlaying = false;
        Pull = 0;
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
            if (!pullSoundPlaying)
                SoundManager.PlayOwnedSound(this, PullSound, restart: true, position: Transform.Position);
            pullSoundPlaying = true;
            highestPull = pull;
        }
        else if (pull <= 0 || highestPull > pull + PullSoundRearmDrop) pullSoundPlaying = false;
    }

    private IEnumerator RelaxString()
    {
        float startPull = Pull;
        for (float time = 0; time < ReleaseTime; time += Time.Delta)
        {
            ApplyPull(startPull * (1 - time / ReleaseTime));
            yield return null;
        }
        ApplyPull(0);
    }
}
