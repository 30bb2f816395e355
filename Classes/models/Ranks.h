// The men of a hero, counted as every screen tells them: who waits in the barracks joins the ranks on
// marching off.
#pragma once

int getMenOf(int hero); // whom he leads then; at home, who stands with him now
