using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>The world behind a battle. It shows what happens in the battle and never changes it; two players see different things in it.</summary>
public class BackController : Script
{
    private float distance;

    /// <summary>Between the archers.</summary>
    public void SetDistance(float value) => distance = value;

    /// <summary>An archer was hit on the head.</summary>
    public virtual void OnHeadshot() { }
}
