using Kelthorn.Engine;

namespace Kelthorn.Gallery;

/// <summary>One entry in a window of its own.</summary>
internal sealed class Exhibition(Entry entry) : IApplication
{
    public bool IsFirstPageShown => true;

    public void Start() => entry.Build();

    public Task Save() => Task.CompletedTask;

    public void Mix(Span<float> samples) => samples.Clear();
}
