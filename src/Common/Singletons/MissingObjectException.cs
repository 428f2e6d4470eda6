namespace Morvek.Common;

/// <summary>The scenes don't hold an object that has to be there.</summary>
public sealed class MissingObjectException(string message) : Exception(message);
