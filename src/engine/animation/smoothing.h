// Smooth damping: a value follows a moving target like a critically damped spring.
//
//   m_Zoom = SmoothDamp(m_Zoom, wanted, m_ZoomSpeed, 0.2f, Time::Delta());
#pragma once

// Returns the next value. The speed is state kept between calls, initially 0. The smoothing time is roughly the time to
// reach the target; after 3.3 times as long, 1% of the distance is left.
float SmoothDamp(float value, float goal, float& speed, float smoothTime, float seconds);
