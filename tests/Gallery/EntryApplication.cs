using Kelthorn.Engine;

namespace Kelthorn.Gallery;

/// <summary>Application that shows a single entry in a window.</summary>
internal sealed class EntryApplication(Entry entry) : IApplication
{
    public bool IsFirstPageShown => true;

    public void Start() => entry.Build();

    public Task Save() => Task.CompletedTask;

    public void Mix(Span<float> samples) => samples.Clear();
}
