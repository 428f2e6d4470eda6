namespace Kelthorn.Level;

/// <summary>Boss of the volcano world: two pillars of fire. Every turn, one of them rises and the other sinks.</summary>
public sealed class FirePoles : Boss
{
    /// <summary>Horizontal distance of each pillar from the centre, in world units.</summary>
    private const float Aside = 3.4f;

    private FirePole[] poles = [];

    /// <summary>Index of the raised pillar.</summary>
    private int risen;

    public override void Activate() => OnTurnPassed();

    public override void OnTurnPassed()
    {
        poles[risen].Hide();
        risen = 1 - risen;
        poles[risen].Show();
    }

    protected override void OnCreated() => poles = [.. new[] { -Aside, Aside }.Select(x => FirePole.Create(Transform, x, LevelTemplates.Foot))];
}
