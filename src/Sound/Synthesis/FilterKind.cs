/*
 * Selects which response Filter.Next returns; its switch treats anything except Low and High as
 * band-pass.
 */
namespace Kelthorn.Sound.Synthesis;

internal enum FilterKind { Low, High, Band }
