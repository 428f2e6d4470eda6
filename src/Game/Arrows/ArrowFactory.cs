using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;

namespace Kelthorn.Arrows;

/// <summary>Makes an archer's arrows, one at a time, and shoots them.</summary>
public sealed class ArrowFactory(Archer archer)
{
    public Archer Archer => archer;

    /// <summary>In his hand or on the bow; nothing after the shot.</summary>
    public ArrowController? CurrentArrow { get; private set; }

    /// <summary>Of the kind that he has selected.</summary>
    public void CreateArrow() => throw new NotImplementedException();

    public void DestroyArrow()
    {
        CurrentArrow?.Object.Destroy();
        CurrentArrow = null;
    }

    /// <summary>Puts it into a hand.</summary>
    public void AttachArrowTo(Transform parent) => throw new NotImplementedException();

    public void PlaceArrowOnBow() => throw new NotImplementedException();

    /// <param name="aim">0 down, 0.5 ahead, 1 up.</param>
    /// <param name="power">Pull of the bow, 0 to 1.</param>
    /// <param name="position">Where the flight begins.</param>
    public void Shoot(float aim, float power, Vector3 position) => throw new NotImplementedException();
}
