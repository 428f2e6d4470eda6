namespace Kelthorn.Level;

/// <summary>Boss of the volcano world: two pillars of fire. Every turn, one of them rises and the other sinks.</summary>
public sealed class FirePoles : Boss
{
    /// <summary>Horizontal distance of each pillar from the centre of the level, in world units.</summary>
    private const float PoleOffset = 3.4f;

    private FirePole[] poles = [];

    /// <summary>Index of the raised pillar.</summary>
    private int raisedIndex;

    public override void Activate() => OnTurnPassed();

    public override void OnTurnPassed()
    {
        poles[raisedIndex].Hide();
        raisedIndex = 1 - raisedIndex;
        poles[raisedIndex].Show();
    }

    protected override void OnCreated() =>
        poles = [.. new[] { -PoleOffset, PoleOffset }.Select(x => FirePole.Create(Transform, x, LevelTemplates.SubPlatformHeight))];
}
