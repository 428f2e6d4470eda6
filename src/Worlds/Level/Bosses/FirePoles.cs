namespace Kelthorn.Level;

/// <summary>Two pillars of fire: in each turn one rises and the other sinks.</summary>
public sealed class FirePoles : Boss
{
    private const float Aside = 3.4f;

    private FirePole[] poles = [];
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
