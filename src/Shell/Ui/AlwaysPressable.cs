using Kelthorn.Engine;

namespace Kelthorn.Ui;

/// <summary>Marks a button that is never locked by a <see cref="ButtonLock"/>, such as the back or settings button.</summary>
internal sealed class AlwaysPressable : Component;
