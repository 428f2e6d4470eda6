using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>The bow in an archer's hand, with what its level gives.</summary>
public sealed class ArcherBow : Script
{
    public BowType Type { get; private set; }

    public int Level { get; private set; }

    /// <summary>Speed of an arrow at full pull.</summary>
    public ModifiableStat ForceStat { get; private set; } = new(13);

    public ModifiableStat Accuracy { get; private set; } = new(0);

    /// <summary>Dots that show the way of the arrow.</summary>
    public ModifiableStat Aim { get; private set; } = new(0);

    /// <summary>How far it is drawn, 0 to 1.</summary>
    public float Pull { get; private set; }

    public static ArcherBow Create(BowType type, BodyStuff body, int level, Side side) =>
        new SceneObject(type.ToString(), body.BowHand).Add(new ArcherBow { Type = type, Level = level });

    /// <summary>Puts an arrow on the string.</summary>
    public void AttachArrow(Transform arrow) { }

    public void SetPull(float pull) => Pull = pull;

    /// <summary>The string goes back without a shot.</summary>
    public void ReleasePull() { }

    public void PlayShot() { }
}
